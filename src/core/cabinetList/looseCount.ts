import { APART, EXTRA, SIZE_LETTER, SIZE_UNIT, SPELLED_NUMBER } from "./countWords";
import { isWallFamily } from "./families";
import { everywhere, pattern } from "./patterns";
import { firstMentionEnd, sizeAfter } from "./skuMentions";
import { shapeOf } from "./skuShape";
import { type IsSKU, LONGEST_WINDOW, runsAt, SKU_TOKEN, tokensOf } from "./tokens";

const MARKED_SIZE = everywhere`${APART}\d+(?:\.\d+)? ?(?:${SIZE_UNIT}|${SIZE_LETTER})`;
const LOOSE_NUMBER = /^(?:\d{1,3}|\d+[./]\d+)$/;
const LOOSE_WORD = pattern`^(?:${SPELLED_NUMBER}|pair|dozen)$`;

/**
 * The first number after a SKU that nothing else explains, and that may therefore be the quantity.
 * `counted` says that a count has been taken out of the text already.
 */
export function looseCount(text: string, isSKU: IsSKU, counted: boolean): string | null {
  const tokens = tokensOf(text.replace(MARKED_SIZE, " "));
  const skuEnd = firstMentionEnd(tokens, isSKU);
  if (skuEnd < 0) return null;
  const codeSizes = numbersWithinCodes(tokens);

  const isExplained = (number: string, place: number) =>
    codeSizes.has(number) ||
    (counted && /^\d+$/.test(number) && Number(number) >= 10) ||
    isBesideDimensionX(tokens, place) ||
    sizeAfter(tokens.slice(Math.max(place - LONGEST_WINDOW, 0), place), number, isSKU) ||
    isWithinSKU(tokens, place, isSKU);
  const isWall = isWallFamily(shapeOf(tokens[skuEnd] ?? "").family);
  /** "2 door" and "two drawer", but a wall cabinet with "2 drawer" is a riddle. */
  const isFeature = (token: string, next = "") =>
    EXTRA.test(next) && !(isWall && next.startsWith("drawer") && LOOSE_NUMBER.test(token));
  const isLoose = (token: string, place: number) =>
    !isFeature(token, tokens[place + 1]) &&
    (LOOSE_WORD.test(token) || (LOOSE_NUMBER.test(token) && !isExplained(token, place)));
  return tokens.find((token, place) => place > skuEnd && isLoose(token, place)) ?? null;
}

/** Every two and three digits in a row: "W3036 wall 36" only repeats a size. */
function numbersWithinCodes(tokens: readonly string[]): ReadonlySet<string> {
  const codes = tokens.filter(token => SKU_TOKEN.test(token)).join(" ");
  return new Set([...codes.matchAll(/(?=((\d\d)\d?))/g)].flatMap(([, ...numbers]) => numbers));
}

function isBesideDimensionX(tokens: readonly string[], place: number): boolean {
  return [-1, 1].some(step => tokens[place + step] === "x" && /^\d/.test(tokens[place + 2 * step] ?? ""));
}

function isWithinSKU(tokens: readonly string[], place: number, isSKU: IsSKU): boolean {
  const starts = Array.from({ length: Math.min(LONGEST_WINDOW, place + 1) }, (_, back) => place - back);
  return starts.some(start =>
    runsAt(tokens, start).some(run => run.length > 1 && start + run.length > place && isSKU(run.join(""))),
  );
}
