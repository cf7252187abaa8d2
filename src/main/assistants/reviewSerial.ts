import type { ReviewSerial } from "../../core/assistants/assistantsView";

/** No review has it, so that nothing a page makes up can pass for a sheet that was opened by hand. */
const NO_REVIEW = -1;

export function reviewSerial(value: unknown): ReviewSerial {
  if (value === null || value === undefined) return null;
  return typeof value === "number" && Number.isSafeInteger(value) && value > 0 ? value : NO_REVIEW;
}
