/** A question or a few words in a box of Windows. */
export interface MessageBox {
  readonly kind: "question" | "warning";
  /** The app's name unless given. */
  readonly title?: string;
  readonly message: string;
  readonly detail: string;
  readonly buttons: readonly string[];
  /** The place of the one that Enter presses, the first unless given. */
  readonly defaultButton?: number;
  /** The place of the one that Escape presses, the last unless given. */
  readonly cancelButton?: number;
}
