import { BARE_NUMBER, MONEY, NUMBER_CELL } from "./tableCells";
import { type Column, type Columns, headingOf } from "./tableHeader";

const HEADING = /\b(?:unit|list|net|ext|extended|line|item|part) (?:price|cost|total|amount|#|no)(?!\w)\.?|\S+/gi;

/** "2" and "2.00" */
const COUNT = /^\d{1,3}(?:\.00?)?$/;
/** In a column beside the price */
const UNIT = /^(?:ea|each|pcs?|ft|lf)$/i;

/** A table that was copied from a page has lost its gaps: "Ln Item Description Qty Unit Price". Null for other rows. */
export function printedHeader(text: string): readonly string[] | null {
  const headings = /\d/.test(text) ? [] : (text.match(HEADING) ?? []).filter(heading => heading !== "&");
  const columns = headings.map(headingOf);
  return headings.length >= 3 && columns.includes("quantity") && !columns.includes(null) ? headings : null;
}

/** The cells of a row below such a header, by the numbers at its two ends. Null where they don't show the quantity. */
export function printedCells(text: string, columns: Columns): readonly string[] | null {
  const words = text.replace(/\$ /g, "$").split(" ");
  const cells = columns.map(() => "");
  // The item's text comes behind its number, its count and its unit.
  const standsBefore = (column: Column | null, word = "") =>
    column === "price" ? UNIT.test(word) : (column === "numbering" || column === "quantity") && BARE_NUMBER.test(word);
  const leading = columns.findIndex((column, place) => !standsBefore(column, words[place]));
  for (let place = 0; place < leading; place += 1) cells[place] = words.shift() ?? "";
  for (let place = columns.length - 1; place > leading; place -= 1) {
    const word = words.at(-1) ?? "";
    const isPrice = columns[place] === "price" || columns[place] === "total";
    if (!isPrice && columns[place] !== "quantity") break;
    const isFound = isPrice ? UNIT.test(word) || (MONEY.test(word) && NUMBER_CELL.test(word)) : COUNT.test(word);
    if (!isFound && BARE_NUMBER.test(word)) return null; // a price without cents, or the count
    if (isFound) cells[place] = words.pop() ?? "";
  }
  cells[leading] = words.join(" ");
  return cells[columns.indexOf("quantity")] ? cells : null;
}
