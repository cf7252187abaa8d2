import { LETTER_CODE } from "../../language/families";

/** Tests whether a text is a SKU in the catalog. */
export type IsSKU = (text: string) => boolean;

/** Maximum number of words in a code that is written with spaces, such as "w 30 x 36". */
export const LONGEST_WINDOW = 4;

/** Word that begins like a cabinet's code: "b15", "sw-b24", "2b15". */
export const SKU_TOKEN = /^(?:[a-z][a-z._-]*\d|\d[a-z]{1,4}\d)/;
/** Word that may belong to a code with spaces, such as "wf3" and "36_ws" in "wf3 36_ws". */
const WINDOW_TOKEN = /^(?:[a-z]{1,4}|\d+|[a-z]+\d+|\d+[a-z]+|\d+_[a-z]+)$/;
export const COUNT_TOKEN = /^(?:x|qty)?\d{1,3}(?:x|pcs?|ea)?$/;

const TOKEN = /[a-z0-9](?:[^\s,;+()[\]{}|]*[a-z0-9])?/g;

/** Words of a lower-case text, without the punctuation around them. */
export function tokensOf(text: string): readonly string[] {
  return text.match(TOKEN) ?? [];
}

/** Words that look like a code. Excludes quantities such as "x3". */
export function codesIn(text: string): readonly string[] {
  return tokensOf(text).filter(
    token => (SKU_TOKEN.test(token) && !COUNT_TOKEN.test(token)) || token.search(LETTER_CODE) === 0,
  );
}

/**
 * Groups of words that may form one code, such as "w 30 x 36". A letter after a SKU is a group by itself, because it
 * means the hinge side.
 */
export function windowsAt(
  tokens: readonly string[],
  start: number,
  isSKU: IsSKU = () => false,
): readonly (readonly string[])[] {
  const [before = "", token = ""] = [tokens[start - 1], tokens[start]];
  if (token.length === 1 && SKU_TOKEN.test(before) && isSKU(before)) return [[token]];
  return runsAt(tokens, start).filter(mayBeOneCode).reverse();
}

/** Groups of one to four words that begin at `start`, shortest first. */
export function runsAt(tokens: readonly string[], start: number): readonly (readonly string[])[] {
  return tokens.slice(start, start + LONGEST_WINDOW).map((_, last, longest) => longest.slice(0, last + 1));
}

function mayBeOneCode(run: readonly string[]): boolean {
  return (
    run.length === 1 || run.every(token => WINDOW_TOKEN.test(token)) || /^[a-z]+\d*(?:_[a-z]+)?$/.test(run.join(""))
  );
}

/** True if a text contains a catalog SKU, or a word that looks like a code, such as "b15". */
export function mentionsSKU(tokens: readonly string[], isSKU: IsSKU): boolean {
  return tokens.some((_, place) => hasSKUAt(tokens, place, isSKU));
}

export function hasSKUAt(tokens: readonly string[], place: number, isSKU: IsSKU): boolean {
  const isMention = (run: readonly string[]) => !/\d/.test(run.slice(0, -1).join("")) && isSKU(run.join(""));
  return SKU_TOKEN.test(tokens[place] ?? "") || runsAt(tokens, place).some(isMention);
}

/** True if a number is the last part of a SKU that is written with spaces: the 30 of "wf3 30", the 36 of "w 30 x 36". */
export function completesSKU(before: readonly string[], number: string, isSKU: IsSKU): boolean {
  const tokens = (before.at(-1) === "x" ? before.slice(0, -1) : before).slice(1 - LONGEST_WINDOW);
  return tokens.some((_, first) => isSKU(tokens.slice(first).join("") + number));
}
