import type { UnsentPlace } from "../panel/unsentTexts";
import { splitWhitespace } from "../values/text";

const SHORTEST = 3;
/** What a field for a reason takes. */
export const OVERRIDE_REASON_MAX = 500;
export const OVERRIDE_REASON_MESSAGE = "Give a reason of 3 to 500 characters.";
export const OVERRIDE_CAPTION = "Your name and the reason are saved in the sales order's notes.";
/** For whoever may not. */
export const OVERRIDE_GROUP_ONLY = "Only someone in the override group can override this.";

/** Where the reason is kept while it is typed. */
export const overridePlace = (estimateID: string, checkID: string): UnsentPlace =>
  `overrideReason ${checkID} of ${estimateID}`;

/** Where it is kept which check is open. */
export const openCheckPlace = (estimateID: string): UnsentPlace => `openCheck ${estimateID}`;

/** As it is measured and sent: on one line, without blanks around it. */
export function overrideReason(typed: string): string {
  return splitWhitespace(typed).join(" ");
}

export function isOverrideReason(typed: string): boolean {
  const reason = overrideReason(typed);
  return [...reason].length >= SHORTEST && reason.length <= OVERRIDE_REASON_MAX;
}
