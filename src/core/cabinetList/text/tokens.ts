/** Whether a text names a catalog item exactly. */
export type IsSKU = (text: string) => boolean;

/** A code is spread over no more tokens than this: "w 30 x 36". */
export const LONGEST_WINDOW = 4;

/** Begins as a code does: "b15", "sw-b24", "2b15". */
export const SKU_TOKEN = /^(?:[a-z][a-z._-]*\d|\d[a-z]{1,4}\d)/;
/** May be a piece of a code that was written with spaces: "wf3" and "36_ws". */
const WINDOW_TOKEN = /^(?:[a-z]{1,4}|\d+|[a-z]+\d+|\d+[a-z]+|\d+_[a-z]+)$/;
export const COUNT_TOKEN = /^(?:x|qty)?\d{1,3}(?:x|pcs?|ea)?$/;

const TOKEN = /[a-z0-9](?:[^\s,;+()[\]{}|]*[a-z0-9])?/g;

/** The words of a lower-case text, without the signs around them. */
export function tokensOf(text: string): readonly string[] {
  return text.match(TOKEN) ?? [];
}

/** The words that are shaped like a code, and not like a count: "x3". */
export function codesIn(text: string): readonly string[] {
  return tokensOf(text).filter(token => SKU_TOKEN.test(token) && !COUNT_TOKEN.test(token));
}

/**
 * The runs of tokens from a place on that may be one code, the longest first. The last is that token alone. Right behind a
 * whole code, a "B" and a "30" are its hinge and its width.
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

/** The runs of one to four tokens from a place on, the shortest first. */
export function runsAt(tokens: readonly string[], start: number): readonly (readonly string[])[] {
  return tokens.slice(start, start + LONGEST_WINDOW).map((_, last, longest) => longest.slice(0, last + 1));
}

function mayBeOneCode(run: readonly string[]): boolean {
  return (
    run.length === 1 || run.every(token => WINDOW_TOKEN.test(token)) || /^[a-z]+\d*(?:_[a-z]+)?$/.test(run.join(""))
  );
}

/** Whether something is shaped like a code, or is one of the catalog's that isn't: "shoe", "sample door", "b 15". */
export function mentionsSKU(tokens: readonly string[], isSKU: IsSKU): boolean {
  return tokens.some((_, place) => hasSKUAt(tokens, place, isSKU));
}

export function hasSKUAt(tokens: readonly string[], place: number, isSKU: IsSKU): boolean {
  const isMention = (run: readonly string[]) => !/\d/.test(run.slice(0, -1).join("")) && isSKU(run.join(""));
  return SKU_TOKEN.test(tokens[place] ?? "") || runsAt(tokens, place).some(isMention);
}

/** Whether a number completes a code of the catalog that the tokens before it begin: "wf3 30", "w 30 x 36". */
export function completesSKU(before: readonly string[], number: string, isSKU: IsSKU): boolean {
  const tokens = (before.at(-1) === "x" ? before.slice(0, -1) : before).slice(1 - LONGEST_WINDOW);
  return tokens.some((_, first) => isSKU(tokens.slice(first).join("") + number));
}
