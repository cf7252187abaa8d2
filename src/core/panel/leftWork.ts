/** What somebody has left, and has to know something of by now: a quote, or the editor of a record. */
export interface LeftWork {
  readonly key: string;
  /** What it is, and why it isn't done. */
  readonly text: string;
}

export interface LeftWorkIntents {
  /** It comes back as it was. */
  openLeft(key: string): void;
  dropLeft(key: string): void;
}
