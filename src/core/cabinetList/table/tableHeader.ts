import { asciiFold } from "../../language/asciiFold";
import { SPELLED_NUMBER } from "../../language/countWords";
import { pattern } from "../../language/patterns";

/**
 * Content of a table column. "otherCount" is, for example, the shipped quantity, "share" the quantity per apartment,
 * and "aside" the room.
 */
export type Column =
  "quantity" | "otherCount" | "share" | "numbering" | "price" | "total" | "aside" | "text" | "notes" | Measure;
export type Measure = "wide" | "high" | "deep" | "ft";
/** Meaning of each column, in order. Null if it isn't known. */
export type Columns = readonly (Column | null)[];

/**
 * Words in column names, and the content that they indicate. The first match counts, so "Ship Qty" isn't the ordered
 * quantity.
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
/** Types of columns that are enough to recognize a header, because item rows rarely contain such a name. */
const TELLING: ReadonlySet<Column | null> = new Set<Column>(["quantity", "ft"]);

const NUMBER = pattern`\d|\b${SPELLED_NUMBER}`;

/**
 * True if the cells are the column names of a table. One known name is enough if it means a quantity, such as "Feet" in
 * "Moulding, Feet".
 */
export function isHeaderRow(cells: readonly string[]): boolean {
  const filled = cells.filter(cell => cell !== "");
  if (filled.length > 2 && /^total$/i.test(filled.at(-1) ?? "")) return true; // 1st floor, 2nd floor, Total
  if (filled.length < 2 || filled.some(cell => NUMBER.test(asciiFold(cell)))) return false;
  const known = filled.map(headingOf).filter(column => column !== null);
  return known.some(column => TELLING.has(column)) || (known.length >= 2 && known.length * 2 >= filled.length);
}

/** Content of each column. If several columns are quantities, usually only the last one is used. */
export function columnsOf(header: readonly string[]): Columns {
  const columns = header.map(headingOf);
  const names = header.filter((_, place) => columns[place] === "quantity");
  const isOneName = new Set(names).size === 1;
  if (isOneName && repeatedAfter(columns) !== null) return columns;
  const last = columns.lastIndexOf("quantity");
  // With "Qty per unit, Units" the total isn't given, so the user has to check.
  const isRated = names.some(name => /\bper\b/i.test(name));
  const other = isOneName || isRated ? "share" : "text";
  return columns.map((column, place) => {
    if ((last >= 0 || !columns.includes("total")) && /^per\b/i.test(header[place] ?? "")) return "share";
    return column === "quantity" && place < last ? other : column;
  });
}

/**
 * Number of columns after which the column names repeat, because tables are next to each other. Null if they don't
 * repeat.
 */
export function repeatedAfter(columns: Columns): number | null {
  const first = columns.indexOf("quantity");
  const width = columns.indexOf("quantity", first + 1) - first;
  return width >= 2 && columns.slice(width).every((column, place) => column === columns[place]) ? width : null;
}

/**
 * Content of the column with this name. Null unless all words are known: "Door Style" is a column name, but "Corner
 * cabinet" is an item.
 */
export function headingOf(cell: string): Column | null {
  const words = asciiFold(cell).match(/[a-z]+(?:\/[a-z]+)?|#/g) ?? [];
  const isKnown = !/\d/.test(cell) && words.every(word => HEADING_WORDS.some(([, known]) => known.has(word)));
  const first = HEADING_WORDS.find(([, known]) => words.some(word => known.has(word)));
  return isKnown && first ? first[0] : null;
}

function headings(column: Column, words: string): readonly [Column, ReadonlySet<string>] {
  return [column, new Set(words.split(" "))];
}
