import { classes } from "./controls";

interface WarningProps {
  readonly text: string | null;
  readonly class?: string;
}

/** Small warning beside the control or value that it is about. Screen readers read it out, and the user can copy it. */
export function Warning({ text, class: name }: WarningProps) {
  return (
    text && (
      <p className={classes("caption warning selectable", name)} data-news="problem">
        {text}
      </p>
    )
  );
}
