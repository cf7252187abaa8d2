import { classes } from "../controls/controls";

interface WordsProps {
  readonly text: string;
  /** Said while the button works. */
  readonly meanwhile: string;
  readonly isBusy: boolean;
}

/** What a button says. It is wide enough for both, so that nothing beside it moves. */
export function Words({ text, meanwhile, isBusy }: WordsProps) {
  return (
    <span className="one-place">
      <span className={classes(isBusy && "unseen")}>{text}</span>
      <span className={classes(!isBusy && "unseen")}>{meanwhile}</span>
    </span>
  );
}
