import { asciiFold } from "./asciiFold";
import { brokenDown } from "./breakdown";
import { NUMBER_WORD } from "./countWords";
import { pattern } from "./patterns";
import { sizesInDigits } from "./spelledNumbers";
import { splitCounts } from "./splitCounts";
import { splitItems } from "./splitItems";
import { takeQuantity } from "./takeQuantity";
import type { IsSKU } from "./tokens";
import { workingText } from "./workingText";

const COUNT = pattern`\d\d?|${NUMBER_WORD}`;
const SHARED_FIRST = new RegExp(pattern`^(${COUNT}) ?(?:each(?: of)?|ea\.?(?= of|:)(?: of)?|of each)(?: |:) ?`, "i");
const SHARED_LAST = new RegExp(
  pattern`[ ,;:-]{1,3}(?:x ?)?(?:(${COUNT}) ?(?:of )?(?:each|ea|apiece)|(?:each|ea)\.? ?(${COUNT}))(?: (?:please|pls))?[.)]?$`,
  "i",
);
/** "B30/B24" */
const SLASH = / ?\/ ?(?=[a-z]+ ?\d)/gi;

/** The texts of a row that name one item each. A count that says "each" goes with every one that has none of its own. */
export function itemsOf(text: string, isSKU: IsSKU): readonly string[] {
  const pieces = brokenDown(text);
  if (pieces) return pieces;
  const shared = SHARED_FIRST.exec(text) ?? SHARED_LAST.exec(text);
  if (!shared) return cut(text, isSKU);
  const count = shared[1] ?? shared[2] ?? "";
  const items = cut(`${count} ea ${text.replace(shared[0], "").replace(SLASH, ", ")}`, isSKU);
  return items.length < 2
    ? cut(text, isSKU)
    : items.map(item => (isCounted(item, isSKU) ? item : `${count} ea ${item}`));
}

function cut(text: string, isSKU: IsSKU): readonly string[] {
  return itemsIn(text).flatMap(item => (/ or /i.test(item) ? item : splitCounts(item, isSKU)));
}

/** Who dictates says the sizes in words, which show where the next item begins once they are digits. */
function itemsIn(text: string): readonly string[] {
  const items = splitItems(text);
  const folded = asciiFold(text);
  const dictated = sizesInDigits(folded);
  const others = dictated === folded ? items : splitItems(dictated);
  return others.length > items.length ? others : items;
}

function isCounted(item: string, isSKU: IsSKU): boolean {
  return takeQuantity(workingText(item), true, isSKU).quantity !== null;
}
