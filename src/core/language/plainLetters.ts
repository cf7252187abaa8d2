import { withoutMistake } from "./usualWords";

const INITIALS = /\b(?:[a-z]\.){2,}/g;
/** After the few letters of a code, or by itself. */
const SCANNED_NUMBER = /(?<=(?<![a-z\d])[a-z]{0,3}-?)(?<![oil\d.])[il]?\d[\doil]*(?![a-z\d])/g;
const WITH_HAND = /^\d+l$/;
const WORD = /\b[a-z015]{3,}\b/g;

/** Letters and digits that a scan took for each other, and the points of "S.B. 36": "W3O36", "Bl5", "C0RNER". */
export function plainLetters(text: string): string {
  return text
    .replace(INITIALS, letters => letters.replaceAll(".", ""))
    .replace(/\b0(?=[a-z]{2})/g, "o")
    .replace(SCANNED_NUMBER, inDigits)
    .replace(WORD, withoutMistake);
}

/** Sizes have two digits each. "B9L" opens to the left. */
function inDigits(scanned: string): string {
  if (scanned.length % 2 === 1 || WITH_HAND.test(scanned)) return scanned;
  return scanned.replaceAll("o", "0").replace(/[il]/g, "1");
}
