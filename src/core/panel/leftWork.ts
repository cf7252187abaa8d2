/** Notice about unfinished work, shown above the panes. An example is a quote left for another customer. */
export interface LeftWork {
  readonly key: string;
  /** Names the work and says why it isn't finished. */
  readonly text: string;
  /** True if the notice has a button that shows the work. */
  readonly canOpen: boolean;
  /** True while a customer's payment is being taken. Newer notices then don't replace this notice. */
  readonly isUrgent?: boolean;
}

export interface LeftWorkIntents {
  /** Reopens the unfinished work as the user left it. */
  openLeft(key: string): void;
  dropLeft(key: string): void;
  /**
   * Reports which of the panel's `unread` messages the user can read now, and the text of the notice above the panes.
   * Null if there is no notice.
   */
  seeUnread(inPlace: readonly string[], overPanes: string | null): void;
}
