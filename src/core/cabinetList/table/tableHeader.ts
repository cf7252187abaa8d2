import { asciiFold } from "../../language/asciiFold";
import { SPELLED_NUMBER } from "../../language/countWords";
import { pattern } from "../../language/patterns";

/**
 * What a column holds. "aside" orders nothing. "otherCount" may be the quantity as well, like what was shipped of it. So may a
 * "price", a "total" and the "numbering" under "#", where there is no quantity. A "share" may come on top of it, like the count
 * of another room. A measure is the word that its numbers lack there: 24 under "Width" is "24 wide".
 */
export type Column =
  "quantity" | "otherCount" | "share" | "numbering" | "price" | "total" | "aside" | "text" | "notes" | Measure;
export type Measure = "wide" | "high" | "deep" | "ft";
/** Null where a heading doesn't tell. */
export type Columns = readonly (Column | null)[];

/**
 * The words of headings. One of several words is about what comes first here: "Ship Qty", "Qty Ordered", "Unit Price",
 * "Item Total".
 */
const HEADING_WORDS: readonly (readonly [Column, ReadonlySet<string>])[] = [
  headings("otherCount", "ship shp shipped b/o back backorder backordered picked received invoiced returned remaining"),
  headings("price", "on have stock available avail old min existing current present"),
  headings(
    "quantity",
    "qty quantity qnty count pcs pieces units ord ordered many to need needed required requested reorder",
  ),
  headings("price", "price rate list each cost msrp net amount ext extended subtotal unit uom u/m um"),
  headings("total", "total"),
  headings("numbering", "# no number"),
  headings("text", "cabinet cab sku code x size dims dimensions description desc"),
  headings(
    "aside",
    "mark tag room location area where purpose use rev ref bin doors drawers shelves cartons weight lbs",
  ),
  headings("numbering", "item ln line pos position"),
  headings("notes", "notes note remarks comments"),
  headings("wide", "width wide w"),
  headings("high", "height high tall h"),
  headings("deep", "depth deep d"),
  headings("ft", "feet ft lf"),
  headings("numbering", "id num row"),
  headings("text", "name model part catalog product article type style color finish hinge side what"),
  headings("text", "how in per of user order linear s door hand new pick our your my their swing handing kind"),
];
/** What a row of items hardly has as a cell of its own. */
const TELLING: ReadonlySet<Column | null> = new Set<Column>(["quantity", "ft"]);

const NUMBER = pattern`\d|\b${SPELLED_NUMBER}`;

/** Where a column is named after what it counts, the others may have any name: "Moulding, Feet". */
export function isHeaderRow(cells: readonly string[]): boolean {
  const filled = cells.filter(cell => cell !== "");
  if (filled.length > 2 && /^total$/i.test(filled.at(-1) ?? "")) return true; // 1st floor, 2nd floor, Total
  if (filled.length < 2 || filled.some(cell => NUMBER.test(asciiFold(cell)))) return false;
  const known = filled.map(headingOf).filter(column => column !== null);
  return known.some(column => TELLING.has(column)) || (known.length >= 2 && known.length * 2 >= filled.length);
}

/** Of several quantity columns the last counts, unless tables stand side by side: "Uppers, Qty, Lowers, Qty". */
export function columnsOf(header: readonly string[]): Columns {
  const columns = header.map(headingOf);
  const names = header.filter((_, place) => columns[place] === "quantity");
  const isOneName = new Set(names).size === 1;
  if (isOneName && repeatedAfter(columns) !== null) return columns;
  const last = columns.lastIndexOf("quantity");
  // "Qty per unit, Units" leaves the total to the reader.
  const isRated = names.some(name => /\bper\b/i.test(name));
  const other = isOneName || isRated ? "share" : "text";
  return columns.map((column, place) => {
    if ((last >= 0 || !columns.includes("total")) && /^per\b/i.test(header[place] ?? "")) return "share";
    return column === "quantity" && place < last ? other : column;
  });
}

/** After how many columns they begin again, as those of tables side by side do. */
export function repeatedAfter(columns: Columns): number | null {
  const first = columns.indexOf("quantity");
  const width = columns.indexOf("quantity", first + 1) - first;
  return width >= 2 && columns.slice(width).every((column, place) => column === columns[place]) ? width : null;
}

/** Every word has to be one of a heading: "Door Style" is, "Corner cabinet" is an item, and "Type 1" may be a building. */
export function headingOf(cell: string): Column | null {
  const words = asciiFold(cell).match(/[a-z]+(?:\/[a-z]+)?|#/g) ?? [];
  const isKnown = !/\d/.test(cell) && words.every(word => HEADING_WORDS.some(([, known]) => known.has(word)));
  const first = HEADING_WORDS.find(([, known]) => words.some(word => known.has(word)));
  return isKnown && first ? first[0] : null;
}

function headings(column: Column, words: string): readonly [Column, ReadonlySet<string>] {
  return [column, new Set(words.split(" "))];
}
