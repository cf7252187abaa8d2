/** What somebody has left, and has to know something of by now: a quote, the editor of a record, an answer they missed. */
export interface LeftWork {
  readonly key: string;
  /** What it is, and why it isn't done. */
  readonly text: string;
  /** There is a place that shows it. */
  readonly canOpen: boolean;
  /** A customer's money is being taken by it now, so that nothing newer takes its place. */
  readonly isUrgent?: boolean;
}

export interface LeftWorkIntents {
  /** It comes back as it was. */
  openLeft(key: string): void;
  dropLeft(key: string): void;
  /** What of the panel's `unread` can be read in its place now, and the text that the banner shows, or null. */
  seeUnread(inPlace: readonly string[], overPanes: string | null): void;
}
