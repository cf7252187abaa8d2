import type { UnsentPlace } from "../panel/unsentTexts";
import { splitWhitespace } from "../values/text";

const SHORTEST = 3;
export const OVERRIDE_REASON_MAX = 500;
export const OVERRIDE_REASON_MESSAGE = "Give a reason of 3 to 500 characters.";
export const OVERRIDE_CAPTION = "Your name and the reason are saved in the sales order's notes.";
export const OVERRIDE_GROUP_ONLY = "Only someone in the override group can override this.";

/** Key under which the app saves the user's unfinished reason for overriding a failed check of a quote. */
export const overridePlace = (estimateID: string, checkID: string): UnsentPlace =>
  `overrideReason ${checkID} of ${estimateID}`;

/** Key under which the app remembers which error or warning of a quote the user has opened. */
export const openCheckPlace = (estimateID: string): UnsentPlace => `openCheck ${estimateID}`;

/** Formats the reason for overriding a failed check: on one line, without extra spaces. */
export function overrideReason(typed: string): string {
  return splitWhitespace(typed).join(" ");
}

export function isOverrideReason(typed: string): boolean {
  const reason = overrideReason(typed);
  return [...reason].length >= SHORTEST && reason.length <= OVERRIDE_REASON_MAX;
}
