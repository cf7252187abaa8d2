import { characterCount, trim } from "../values/text";
import { parseNumber } from "../values/typedNumber";

/** Characters that a one-line text can't contain: line breaks, tabs and all other control characters. */
const LINE_BREAKS = /[\p{Cc}\u2028\u2029]/u;

export function changedText(typed: string, read: string): boolean {
  return trim(typed) !== trim(read);
}

/** Text to save. If only spaces at the start or end differ, returns the text as loaded. */
export function typedText(typed: string, read: string): string {
  return changedText(typed, read) ? trim(typed) : read;
}

/** Validates a text that must fit on one line. */
export function lineProblems(subject: string, text: string, limit: number): readonly string[] {
  const breaks = LINE_BREAKS.test(text) ? [`${subject} can't have line breaks or control characters.`] : [];
  return [...lengthProblems(subject, text, limit), ...breaks];
}

export function lengthProblems(subject: string, text: string, limit: number): readonly string[] {
  const isTooLong = text.length > limit && characterCount(text) > limit;
  return isTooLong ? [`${subject} can be at most ${limit} characters.`] : [];
}

/**
 * True if two texts are equal, ignoring spaces at the start and end. Compares numbers by value, because Zoho may write
 * 77 as 77.00.
 */
export function sameTyped(left: string, right: string): boolean {
  const [one, other] = [parseNumber(left), parseNumber(right)];
  return trim(left) === trim(right) || (one !== null && other !== null && one.eq(other));
}
