import type { ReviewSerial } from "../../core/assistants/assistantsView";

/**
 * Replaces an invalid review number from a page. Null can't be used, because it means that the user opened the sheet by
 * hand.
 */
const NO_REVIEW = -1;

export function reviewSerial(value: unknown): ReviewSerial {
  if (value === null || value === undefined) return null;
  return typeof value === "number" && Number.isSafeInteger(value) && value > 0 ? value : NO_REVIEW;
}
