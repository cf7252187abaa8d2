/** Prompt that asks what to do with a quote from an AI assistant. */
export interface HandOffState {
  readonly id: number;
  readonly title: string;
  readonly detail: string;
  readonly note: string | null;
  /** True if the lines can be added to the open quote. */
  readonly canAdd: boolean;
}

/** Identifies the AI assistant's quote that the user is reviewing in a sheet. Null if the user opened the sheet by hand. */
export type ReviewSerial = number | null;

export interface AssistantsIntents {
  reviewHandOff(id: number, kind: "import" | "list"): void;
  dismissHandOff(): void;
  /** Sent when the user closes the "Import" sheet without importing. */
  handOffReviewClosed(serial: ReviewSerial): void;
}
