import { NUMBER_WORD, wholeCount } from "../../language/countWords";
import { pattern } from "../../language/patterns";
import { takeQuantity } from "../count/takeQuantity";
import type { IsSKU } from "../text/tokens";
import { workingText } from "../text/workingText";
import { brokenDown } from "./breakdown";
import { splitCounts } from "./splitCounts";
import { splitItems } from "./splitItems";

const COUNT = pattern`\d\d?|${NUMBER_WORD}`;
const EACH = /(?:each|ea|apiece|both|all|sets?)\b\.?(?: of (?:these|them|the following))?/;
/** Quantity that applies to each item in a row: "2 of each", "2 pcs apiece", "both x2". */
const SHARED = pattern`\(?(${COUNT})\)? ?(?:x|pcs|pieces)? ?(?:of )?${EACH}|${EACH} ?(?:x ?)?(${COUNT})`;
/** Shared quantity in front of the items: "2 each: B30, B24", "2x (B30 + B24)". */
const SHARED_FIRST = new RegExp(pattern`^(?:qty )?(?:${SHARED}(?:[: ] ?(?:- |of )?)|(\d\d?) ?x ?(?=\())`, "i");
const SHARED_LAST = new RegExp(
  pattern`(?<=^\([^()]*\)) ?x ?(\d\d?)$|[ ,;:(-]{1,3}(?:x ?)?${SHARED}(?: (?:please|pls))?[.)]?$`,
  "i",
);
/** Total in front of the items: "2 uppers: W3030 and W2430" means two cabinets, not four. */
const TOTAL = new RegExp(
  pattern`^(${COUNT}) (?:[a-z -]{3,40}: ?|(?:[a-z]+ )?(?:cabinets|cabs|bases|walls|uppers|lowers|boxes) \(?)`,
  "i",
);
/** Slash between two codes: "B30/B24". */
const SLASH = / ?\/ ?(?=[a-z]+ ?\d)/gi;

/**
 * Splits a row into texts that name one item each. A shared quantity, as in "2 each: B30, B24", is added to items
 * without their own.
 */
export function itemsOf(text: string, isSKU: IsSKU): readonly string[] {
  const groups = text.split(/; ?(?=\d\d? (?:each|ea)\b)|(?<=\beach\.) (?=.*\beach\b)/i);
  if (groups.length > 1) return groups.flatMap(group => itemsOf(group, isSKU));
  const shared = SHARED_FIRST.exec(text) ?? SHARED_LAST.exec(text);
  const [said, ...counts] = shared ?? TOTAL.exec(text) ?? [];
  if (!said) return cut(text, isSKU);

  const rest = text
    .replace(said, "")
    .replace(SLASH, ", ")
    .replace(/^\((.*)\)$/, "$1");
  const run = rest.match(/[^\s,]+/g) ?? []; // B30 B24
  const items = run.every(word => isSKU(word.toLowerCase())) ? run : cut(rest, isSKU);
  const own = items.map(item => takeQuantity(workingText(item), true, isSKU).quantity);
  const count = counts.find(count => count) ?? "";
  const sum = own.reduce<number>((sum, count) => sum + (count ?? 1), 0);
  if (items.length < 2 || (!shared && sum !== wholeCount(count.toLowerCase()))) return cut(text, isSKU);
  // In "2 B30, 3 B24, all x4" each item keeps the "all x4", which causes a warning.
  if (shared && own.every(count => count !== null)) return items.map(item => `${item} ${said}`);
  return items.map((item, place) => (shared && own[place] === null ? `${count} ea ${item}` : item));
}

function cut(text: string, isSKU: IsSKU): readonly string[] {
  const oneItem = (item: string) => (/ or /i.test(item) ? [item] : splitCounts(item, isSKU));
  return splitItems(text).flatMap(item => brokenDown(item) ?? oneItem(item));
}
