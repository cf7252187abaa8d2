import type { UnsentPlace } from "../panel/unsentTexts";
import { trim } from "../values/text";

export const LONGEST_REASON = 500;

export const HOLD_REASON_MESSAGE = "Say why this pickup is on hold, in one line of up to 500 characters.";

/** Storage key for a half-typed reason why a pickup is on hold. */
export const holdReasonPlace = (salesOrderID: string): UnsentPlace => `holdReason ${salesOrderID}`;

/** Trimmed reason why a pickup is on hold. Null if the text is empty, too long or has several lines. */
export function holdReason(text: string): string | null {
  const reason = trim(text);
  const isOneLine = /^[^\p{Cc}]+$/u.test(reason);
  return isOneLine && Array.from(reason).length <= LONGEST_REASON ? reason : null;
}
