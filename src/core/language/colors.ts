import { pattern } from "./patterns";

export const COLOR =
  /white|gr[ae]y|navy|espresso|black|blue|green|sage|red|brown|charcoal|dove|java|mocha|cream|ivory|natural|oak|maple|cherry|walnut/;
/** "2 B30 for Mrs. White" */
const OF_ITEM = new RegExp(pattern`(?<!\b(?:for|mrs?\.?|ms\.?) )\b(${COLOR})\b`, "i");
const SOME = /uppers|lowers|bases|walls|island/;
/** Not "hardware finish: black". */
const LABEL = /(?<![a-z] )(?:(?:cabinet|door|kitchen) )?(?:colou?r|finish|style)/;
const BEHIND = pattern`\b(?:in|be|all|both|everything|cabinets|${SOME}|${LABEL})\W{1,3}(${COLOR})\b`;
const BEFORE = pattern`\b(${COLOR}) (?:shaker|finish|cabinets|${SOME})\b`;
/** "All in gray", "lowers: navy", "color: navy", "white shaker" and only "gray", but not "the Gray residence" */
const OF_ALL = new RegExp(pattern`${BEHIND}|${BEFORE}|^\W*(${COLOR})\W*$`, "gi");
const SAYS_ALL = new RegExp(pattern`^(?!.*\b${SOME}\b).*\b(?:all|everything|cabinets|${LABEL})\b`, "i");

export function colorOfItem(text: string): string | null {
  return OF_ITEM.exec(text)?.[1]?.toLowerCase() ?? null;
}

/** Of all that a row or the rows below it have. "Lowers navy, uppers white" is "navy and white", which no cabinet is. */
export function colorOfAll(text: string): string | null {
  const colors = [...text.matchAll(OF_ALL)].flatMap(([, ...found]) => found.filter(Boolean));
  return [...new Set(colors.map(color => color.toLowerCase()))].join(" and ") || null;
}

/** Of the rows above as well: "all in navy" at a list's end, but not "island in navy". */
export function colorOfList(text: string): string | null {
  return SAYS_ALL.test(text) ? colorOfAll(text) : null;
}
