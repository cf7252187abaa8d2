import { asciiFold } from "./asciiFold";

/** What a column holds. Prices are left out; all but the quantity make up the item's text. */
export type Column = "quantity" | "price" | "numbering" | "text";

const HEADER_WORDS: ReadonlyMap<string, Column> = new Map([
  ...headers("quantity", "qty, quantity, qnty, count"),
  ...headers("price", "price, unit price, list, list price, rate, each, cost"),
  ...headers("price", "total, line total, amount, ext, extended"),
  ...headers("numbering", "item, item #, item no, #, no"),
  ...headers("text", "sku, code, model, part, part #, part no"),
  ...headers("text", "description, desc, name, product, notes, note, size, dimensions, color, finish"),
]);

export function isHeaderRow(cells: readonly string[]): boolean {
  const filled = cells.filter(cell => cell !== "");
  if (filled.length < 2 || filled.some(cell => /\d/.test(cell))) return false;
  const { length } = filled.filter(cell => HEADER_WORDS.has(headerWord(cell)));
  return length >= 2 && length * 2 >= filled.length;
}

/** Of several quantity columns the last counts. */
export function columnsOf(header: readonly string[]): readonly Column[] {
  const columns = header.map(cell => HEADER_WORDS.get(headerWord(cell)) ?? "text");
  const quantityPlace = columns.lastIndexOf("quantity");
  return columns.map((column, place) => (column === "quantity" && place < quantityPlace ? "text" : column));
}

function headerWord(cell: string): string {
  return asciiFold(cell)
    .replace(/(?<![:.])[:.]+$/, "")
    .trim();
}

function headers(column: Column, words: string): readonly (readonly [string, Column])[] {
  return words.split(", ").map(word => [word, column]);
}
