import { asciiFold } from "./asciiFold";
import { SPELLED_NUMBER } from "./countWords";
import { pattern } from "./patterns";

/**
 * What a column holds. All but the quantity and what is set aside, such as prices, make up the item's text. A measure is
 * the word that its numbers lack there: 24 under "Width" is "24 wide".
 */
export type Column = "quantity" | "aside" | "numbering" | "text" | "notes" | Measure;
export type Measure = "wide" | "high" | "deep" | "ft";

const HEADER_WORDS: ReadonlyMap<string, Column> = new Map([
  ...headers("quantity", "qty, quantity, qnty, count, pcs, pieces, ord, ordered"),
  ...headers("aside", "price, unit price, rate, list, list price, each, cost, ext price, extended price"),
  ...headers("aside", "total, line total, amount, ext, extended, subtotal"),
  ...headers("aside", "unit, uom, u/m, um, shp, shipped, b/o, mark, tag, room, location"),
  ...headers("numbering", "item, item #, item no, #, no, ln, line, line #"),
  ...headers("text", "sku, code, user code, model, part, part #, part no, cabinet"),
  ...headers("text", "description, desc, name, product, size, dimensions, color, finish, hinge"),
  ...headers("notes", "notes, note, remarks, comments"),
  ...headers("wide", "width, w"),
  ...headers("high", "height, h"),
  ...headers("deep", "depth, d"),
  ...headers("ft", "feet, ft, lf, linear feet"),
]);
/** What a row of items hardly has as a cell of its own. */
const TELLING: ReadonlySet<Column | undefined> = new Set<Column>(["quantity", "ft"]);

const NUMBER = pattern`\d|\b${SPELLED_NUMBER}`;

/** Where a column is named after what it counts, the others may have any name: "Moulding, Feet". */
export function isHeaderRow(cells: readonly string[]): boolean {
  const filled = cells.filter(cell => cell !== "");
  if (filled.length < 2 || filled.some(cell => NUMBER.test(asciiFold(cell)))) return false;
  const known = filled.map(columnOf).filter(column => column !== undefined);
  return known.some(column => TELLING.has(column)) || (known.length >= 2 && known.length * 2 >= filled.length);
}

/** Of several quantity columns the last counts. */
export function columnsOf(header: readonly string[]): readonly Column[] {
  const columns = header.map(cell => columnOf(cell) ?? "text");
  const quantityPlace = columns.lastIndexOf("quantity");
  return columns.map((column, place) => (column === "quantity" && place < quantityPlace ? "text" : column));
}

/** "Qty Ordered" and "How many" */
function columnOf(cell: string): Column | undefined {
  return headerOf(cell) ?? (/\b(?:qty|quantity|how many|to order|needed)\b/i.test(cell) ? "quantity" : undefined);
}

export function headerOf(cell: string): Column | undefined {
  return HEADER_WORDS.get(
    asciiFold(cell)
      .replace(/(?<![:.])[:.]+$/, "")
      .trim(),
  );
}

function headers(column: Column, words: string): readonly (readonly [string, Column])[] {
  return words.split(", ").map(word => [word, column]);
}
