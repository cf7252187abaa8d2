export interface MessageBox {
  readonly kind: "question" | "warning";
  /** Defaults to the app's name. */
  readonly title?: string;
  readonly message: string;
  readonly detail: string;
  readonly buttons: readonly string[];
  /** Index of the button that Enter presses. Defaults to the first. */
  readonly defaultButton?: number;
  /** Index of the button that Escape presses. Defaults to the last. */
  readonly cancelButton?: number;
}
