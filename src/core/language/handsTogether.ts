import { SPELLED_NUMBER, wholeCount } from "./countWords";
import { everywhere, pattern } from "./patterns";

const COUNT = pattern`\d{1,2}|${SPELLED_NUMBER}`;
const HAND = /(?:hinged )?(?:lh?|rh?|left|right)\b(?: hand| hinged?)?/;
const AND = / ?(?:[,/&+]|and\b)? ?/;
const HANDS = everywhere`\b(${COUNT})[ -]?${HAND}${AND}(${COUNT})[ -]?${HAND}`;
/** Quantity after "left" or "right": "L x1, R x2", "left (1) right (1)". */
const COUNTED = pattern`[ :=(x-]{1,3}(\d|${SPELLED_NUMBER})\)?`;
const HANDS_FIRST = everywhere`\b${HAND}${COUNTED}${AND}${HAND}${COUNTED}(?![\w"])`;
const SIDES = everywhere`\b(${COUNT}) (?:(?:on|for|at) )?(?:each|ea|either) (?:side|end)\b`;

/**
 * Left and right version of the same cabinet: "B18L B18R". Excludes VSD vanities, because their left and right versions
 * have separate SKUs.
 */
const SAME_CODE = everywhere`\b(?!vsd)([a-z]{1,4}\d{2,4}) ?-?${HAND}${AND}\1 ?-?${HAND}`;

/** The "a" of "a B18 on each side". It is removed, because it would be read as a quantity of 1. */
const ONE_OF_TWO = /\b(?:one|1|an?) (?=(?:[^ ]+ ){1,5}?(?:each|either) (?:side|end)\b)/g;

/** Adds up left and right cabinets: "one left, one right" becomes "qty 2". */
export function handsTogether(text: string): string {
  return text
    .replace(SAME_CODE, "qty 2 $1")
    .replace(HANDS, together)
    .replace(HANDS_FIRST, together)
    .replace(SIDES, (_, count: string) => together(_, count, count))
    .replace(ONE_OF_TWO, "");
}

function together(_: string, first: string, second: string): string {
  return `qty ${(wholeCount(first) ?? 0) + (wholeCount(second) ?? 0)}`;
}
