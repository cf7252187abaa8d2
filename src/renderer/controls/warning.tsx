import { classes } from "./controls";

interface WarningProps {
  /** Null while there is nothing to say. */
  readonly text: string | null;
  readonly class?: string;
}

/** What went wrong, in small letters beside what it concerns. It is read aloud, and can be copied for a colleague. */
export function Warning({ text, class: name }: WarningProps) {
  return (
    text && (
      <p className={classes("caption warning selectable", name)} data-news="problem">
        {text}
      </p>
    )
  );
}
