/** Asks what is to be done with a quote that an AI assistant sent. */
export interface HandOffState {
  readonly id: number;
  readonly title: string;
  readonly detail: string;
  readonly note: string | null;
  /** Its lines can be added to the quote that is open. */
  readonly canAdd: boolean;
}

/** Names the review that a sheet was opened for. Null for one that the person opened by hand. */
export type ReviewSerial = number | null;

export interface AssistantsIntents {
  reviewHandOff(id: number, kind: "import" | "list"): void;
  dismissHandOff(): void;
  /** Import was closed without importing. */
  handOffReviewClosed(serial: ReviewSerial): void;
}
