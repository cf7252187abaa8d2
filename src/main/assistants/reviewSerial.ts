import type { ReviewSerial } from "../../core/assistants/assistantsView";

/**
 * Used for an invalid serial. Null would mean that the user opened the sheet by hand, and such a sheet may always make
 * changes.
 */
const NO_REVIEW = -1;

export function reviewSerial(value: unknown): ReviewSerial {
  if (value === null || value === undefined) return null;
  return typeof value === "number" && Number.isSafeInteger(value) && value > 0 ? value : NO_REVIEW;
}
