import { BARE_NUMBER, MONEY, NUMBER_CELL } from "./tableCells";
import { type Column, type Columns, headingOf } from "./tableHeader";

const HEADING = /\b(?:unit|list|net|ext|extended|line|item|part) (?:price|cost|total|amount|#|no)(?!\w)\.?|\S+/gi;

/** Quantity in a printed table: "2" or "2.00". */
const COUNT = /^\d{1,3}(?:\.00?)?$/;
/** Unit in the column next to the price. */
const UNIT = /^(?:ea|each|pcs?|ft|lf)$/i;

/**
 * Column names of a table that lost its column gaps when it was copied: "Ln Item Description Qty Unit Price". Null if
 * the row has no such names.
 */
export function printedHeader(text: string): readonly string[] | null {
  const headings = /\d/.test(text) ? [] : (text.match(HEADING) ?? []).filter(heading => heading !== "&");
  const columns = headings.map(headingOf);
  return headings.length >= 3 && columns.includes("quantity") && !columns.includes(null) ? headings : null;
}

/**
 * Splits a row of a table that lost its column gaps, by the numbers at its start and end. Null if the quantity isn't
 * clear.
 */
export function printedCells(text: string, columns: Columns): readonly string[] | null {
  const words = text.replace(/\$ /g, "$").split(" ");
  const cells = columns.map(() => "");
  // Row number, quantity and unit come before the item's text.
  const standsBefore = (column: Column | null, word = "") =>
    column === "price" ? UNIT.test(word) : (column === "numbering" || column === "quantity") && BARE_NUMBER.test(word);
  const leading = columns.findIndex((column, place) => !standsBefore(column, words[place]));
  for (let place = 0; place < leading; place += 1) cells[place] = words.shift() ?? "";
  for (let place = columns.length - 1; place > leading; place -= 1) {
    const word = words.at(-1) ?? "";
    const isPrice = columns[place] === "price" || columns[place] === "total";
    if (!isPrice && columns[place] !== "quantity") break;
    const isFound = isPrice ? UNIT.test(word) || (MONEY.test(word) && NUMBER_CELL.test(word)) : COUNT.test(word);
    if (!isFound && BARE_NUMBER.test(word)) return null; // may be a price without cents, or the quantity
    if (isFound) cells[place] = words.pop() ?? "";
  }
  cells[leading] = words.join(" ");
  return cells[columns.indexOf("quantity")] ? cells : null;
}
