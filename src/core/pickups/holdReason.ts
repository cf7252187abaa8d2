import type { UnsentPlace } from "../panel/unsentTexts";
import { trim } from "../values/text";

export const LONGEST_REASON = 500;

export const HOLD_REASON_MESSAGE = "Say why this pickup is on hold, in one line of up to 500 characters.";

/** Where the reason is kept while it is typed. */
export const holdReasonPlace = (salesOrderID: string): UnsentPlace => `holdReason ${salesOrderID}`;

/** The reason as it is sent. Null for a text that is none. The page asks too, before it offers the hold. */
export function holdReason(text: string): string | null {
  const reason = trim(text);
  const isOneLine = /^[^\p{Cc}]+$/u.test(reason);
  return isOneLine && Array.from(reason).length <= LONGEST_REASON ? reason : null;
}
