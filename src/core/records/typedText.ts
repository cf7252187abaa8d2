import { characterCount, trim } from "../values/text";
import { parseNumber } from "../values/typedNumber";

/** All control characters, the tab too. */
const LINE_BREAKS = /[\p{Cc}\u2028\u2029]/u;

export function changedText(typed: string, read: string): boolean {
  return trim(typed) !== trim(read);
}

/** What a save sends. Spaces around a text are no change of it, so that it goes back as it was read. */
export function typedText(typed: string, read: string): string {
  return changedText(typed, read) ? trim(typed) : read;
}

/** Of a text that has one line. */
export function lineProblems(subject: string, text: string, limit: number): readonly string[] {
  const breaks = LINE_BREAKS.test(text) ? [`${subject} can't have line breaks or control characters.`] : [];
  return [...lengthProblems(subject, text, limit), ...breaks];
}

export function lengthProblems(subject: string, text: string, limit: number): readonly string[] {
  const isTooLong = text.length > limit && characterCount(text) > limit;
  return isTooLong ? [`${subject} can be at most ${limit} characters.`] : [];
}

/** Zoho writes a figure in its own way. */
export function sameTyped(left: string, right: string): boolean {
  const [one, other] = [parseNumber(left), parseNumber(right)];
  return trim(left) === trim(right) || (one !== null && other !== null && one.eq(other));
}
