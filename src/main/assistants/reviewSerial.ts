import type { ReviewSerial } from "../../core/assistants/assistantsView";

/** Replaces an invalid serial. Null would stand for a sheet that the user opened by hand, which may always make changes. */
const NO_REVIEW = -1;

export function reviewSerial(value: unknown): ReviewSerial {
  if (value === null || value === undefined) return null;
  return typeof value === "number" && Number.isSafeInteger(value) && value > 0 ? value : NO_REVIEW;
}
