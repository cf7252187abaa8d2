import { classes } from "../controls/controls";

interface WordsProps {
  readonly text: string;
  /** Text while the action is running, such as "Closing…". */
  readonly busyText: string;
  readonly isBusy: boolean;
}

/**
 * Button text that changes while the action is running. Always as wide as the longer text, so that nothing beside it
 * moves.
 */
export function Words({ text, busyText, isBusy }: WordsProps) {
  return (
    <span className="one-place">
      <span className={classes(isBusy && "unseen")}>{text}</span>
      <span className={classes(!isBusy && "unseen")}>{busyText}</span>
    </span>
  );
}
