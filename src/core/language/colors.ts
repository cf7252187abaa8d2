import { pattern } from "./patterns";

export const COLOR =
  /white|gr[ae]y|navy|espresso|black|blue|green|sage|red|brown|charcoal|dove|java|mocha|cream|ivory|natural|oak|maple|cherry|walnut/;
/** "2 B30 for Mrs. White" */
const OF_ITEM = new RegExp(pattern`(?<!\b(?:for|mrs?\.?|ms\.?) )\b(${COLOR})\b`, "i");
const CABINETS = /uppers|lowers|bases|walls|cabinets|island/;
/** "All in gray", "lowers: navy", "Navy:" and "white shaker", but not "the Gray residence" */
const OF_ALL = new RegExp(
  pattern`\b(?:in|all|both|everything|${CABINETS})\W{1,3}(${COLOR})\b|\b(${COLOR})(?: (?:shaker|finish|${CABINETS})\b|(?<=^[a-z]+):)`,
  "gi",
);

export function colorOfItem(text: string): string | null {
  return OF_ITEM.exec(text)?.[1]?.toLowerCase() ?? null;
}

/** Of all that a row or the rows below it have. "Lowers navy, uppers white" is "navy and white", which no cabinet is. */
export function colorOfAll(text: string): string | null {
  const colors = [...text.matchAll(OF_ALL)].flatMap(([, behind, before]) => (behind ?? before ?? "").toLowerCase());
  return [...new Set(colors)].join(" and ") || null;
}
