/** Notice that needs the user's attention, such as about an email that wasn't sent. Shown above the panes. */
export interface LeftWork {
  readonly key: string;
  /** Text of the notice: "Refund of INV-501: The card expired." */
  readonly text: string;
  /** True if the notice has a button that shows the work. */
  readonly canOpen: boolean;
  /** True while a customer's payment is being taken. This notice then stays visible when a newer notice arrives. */
  readonly isUrgent?: boolean;
}

export interface LeftWorkIntents {
  /** Opens the unfinished work that a notice is about. */
  openLeft(key: string): void;
  dropLeft(key: string): void;
  /**
   * Reports which messages about failed actions the user can read now: `inPlace` in their usual sections, and
   * `overPanes` above the panes.
   */
  seeUnread(inPlace: readonly string[], overPanes: string | null): void;
}
