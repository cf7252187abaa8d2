import { SPELLED_NUMBER, wholeCount } from "../../language/countWords";
import { everywhere, pattern } from "../../language/patterns";

const COUNT = pattern`\d{1,2}|${SPELLED_NUMBER}`;
const LEFT = /(?:hinged )?(?:l|lh|left)\b(?: hand| hinged?)?/;
const RIGHT = /(?:hinged )?(?:r|rh|right)\b(?: hand| hinged?)?/;
const AND = / ?(?:[,/&+]|and\b)? ?/;
const HANDS = everywhere`\b(${COUNT})[ -]?(?:${LEFT}${AND}(${COUNT})[ -]?${RIGHT}|${RIGHT}${AND}(${COUNT})[ -]?${LEFT})`;
/** "L x1, R x2" and "left (1) right (1)" */
const COUNTED = pattern`[ :=(x-]{1,3}(\d|${SPELLED_NUMBER})\)?`;
const HANDS_FIRST = everywhere`\b(?:${LEFT}${COUNTED}${AND}${RIGHT}${COUNTED}|${RIGHT}${COUNTED}${AND}${LEFT}${COUNTED})(?![\w"])`;
const SIDES = everywhere`\b(${COUNT}) (?:(?:on|for|at) )?(?:each|ea|either) (?:side|end)\b`;

/** "B18L B18R". Vanities with drawers have an item for each hand. */
const SAME_CODE = everywhere`\b(?!vsd)([a-z]{1,4}\d{2,4}) ?-?(?:${LEFT}${AND}\1 ?-?${RIGHT}|${RIGHT}${AND}\1 ?-?${LEFT})`;

/** "a B18 on each side" */
const ONE_OF_TWO = /\b(?:one|1|an?) (?=(?:[^ ]+ ){1,5}?(?:each|either) (?:side|end)\b)/g;

/** "One left, one right" and "one on each side" are two, whichever way each of them opens. */
export function handsTogether(text: string): string {
  return text
    .replace(SAME_CODE, "qty 2 $1")
    .replace(HANDS, (_, first: string, right?: string, left?: string) => labelled(first, right ?? left ?? ""))
    .replace(HANDS_FIRST, (_, ...counts: (string | undefined)[]) =>
      labelled(counts[0] ?? counts[2] ?? "", counts[1] ?? counts[3] ?? ""),
    )
    .replace(SIDES, (_, count: string) => labelled(count, count))
    .replace(ONE_OF_TWO, "");
}

function labelled(first: string, second: string): string {
  return `qty ${(wholeCount(first) ?? 0) + (wholeCount(second) ?? 0)}`;
}
