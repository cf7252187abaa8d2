import { NUMBER_WORD, wholeCount } from "../../language/countWords";
import { pattern } from "../../language/patterns";
import { splitWhitespace } from "../../values/text";
import { takeQuantity } from "../count/takeQuantity";
import type { IsSKU } from "../text/tokens";
import { workingText } from "../text/workingText";
import { brokenDown } from "./breakdown";
import { splitCounts } from "./splitCounts";
import { splitItems } from "./splitItems";

const COUNT = pattern`\d\d?|${NUMBER_WORD}`;
const EACH = /(?:each|ea|apiece|both|all|sets?)\b\.?(?: of (?:these|them|the following))?/;
/** "2 of each", "2 pcs apiece" and "both x2" */
const SHARED = pattern`\(?(${COUNT})\)? ?(?:x|pcs|pieces)? ?(?:of )?${EACH}|${EACH} ?(?:x ?)?(${COUNT})`;
/** "2 each: B30, B24" and "2x (B30 + B24)" */
const SHARED_FIRST = new RegExp(pattern`^(?:qty )?(?:(?:${SHARED})(?:[: ] ?(?:- |of )?)|(\d\d?) ?x ?(?=\())`, "i");
const SHARED_LAST = new RegExp(pattern`[ ,;:(-]{1,3}(?:x ?)?(?:${SHARED})(?: (?:please|pls))?[.)]?$`, "i");
/** "2 ea B30, B36" is two of each, unlike "2 ea B30, 1 ea B36". */
const UNIT = /(?<![a-z])ea\.? $/i;
const ANNOUNCED = new RegExp(
  pattern`^(${COUNT}) (?:[a-z -]{3,40}: ?|(?:[a-z]+ )?(?:cabinets|cabs|bases|walls|uppers|lowers|boxes) \(?)`,
  "i",
);
/** "B30/B24" */
const SLASH = / ?\/ ?(?=[a-z]+ ?\d)/gi;

/** The texts of a row that name one item each. A count that says "each" goes with every one that has none of its own. */
export function itemsOf(text: string, isSKU: IsSKU): readonly string[] {
  return sharing(text, isSKU) ?? announced(text, isSKU) ?? cut(text, isSKU);
}

/** "2 uppers: W3030 and W2430" are two in all. */
function announced(text: string, isSKU: IsSKU): readonly string[] | null {
  const [label = "", total = ""] = ANNOUNCED.exec(text) ?? [];
  const rest = text.slice(label.length);
  const run = splitWhitespace(rest);
  const items = !label ? [] : run.every(word => isSKU(word.toLowerCase())) ? run : cut(rest, isSKU);
  const sum = items.reduce((sum, item) => sum + (countOf(item, isSKU) ?? 1), 0);
  return items.length > 1 && sum === wholeCount(total.toLowerCase()) ? items : null;
}

function sharing(text: string, isSKU: IsSKU): readonly string[] | null {
  const shared = SHARED_FIRST.exec(text) ?? SHARED_LAST.exec(text);
  if (!shared) return null;
  const count = shared.slice(1).find(count => count) ?? "";
  const rest = text
    .replace(shared[0], "")
    .replace(SLASH, ", ")
    .replace(/^\((.*)\)$/, "$1");
  const isUnit = UNIT.test(shared[0]);
  const items = (isUnit ? [rest] : [rest, `${count} ea ${rest}`])
    .map(text => cut(text, isSKU))
    .find(({ length }) => length > 1);
  if (!items || (isUnit && items.some(item => countOf(item, isSKU) !== null))) return null;
  return items.map(item => (countOf(item, isSKU) === null ? `${count} ea ${item}` : item));
}

function cut(text: string, isSKU: IsSKU): readonly string[] {
  const oneItem = (item: string) => (/ (?:or|between) /i.test(item) ? [item] : splitCounts(item, isSKU));
  const isPart = (item: string) => item !== text;
  return brokenDown(text) ?? splitItems(text).flatMap(item => (isPart(item) && brokenDown(item)) || oneItem(item));
}

function countOf(item: string, isSKU: IsSKU): number | null {
  return takeQuantity(workingText(item), true, isSKU).quantity;
}
