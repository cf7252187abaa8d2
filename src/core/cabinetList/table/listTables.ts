import { groupedBy } from "../../values/lists";
import { isCSVHeader, type ListRow } from "../rows/listRows";
import { withCards } from "./cards";
import { printedCells, printedHeader } from "./printedTable";
import { countOf, holdsCode } from "./tableCells";
import { columnsShownBy } from "./tableColumns";
import { type Columns, columnsOf, isHeaderRow, repeatedAfter } from "./tableHeader";

/** Pasted row, with the meaning of each of its columns. */
export interface TableRow extends ListRow {
  readonly isHeader: boolean;
  /** Meaning of each cell, such as a quantity or a price. Empty if neither a header nor the other rows show it. */
  readonly columns: Columns;
}

export function inTables(rows: readonly ListRow[]): readonly TableRow[] {
  let columns: Columns = [];
  let form: "gaps" | "commas" | "printed" = "gaps";
  const placed = withCards(rows).map(row => {
    if ("columns" in row) return { ...row, isHeader: false };
    const printed = hasSeveral(row.cells) ? null : printedHeader(row.text);
    const header = printed ?? headerIn(row);
    if (header) [columns, form] = [columnsOf(header), printed ? "printed" : header === row.commas ? "commas" : "gaps"];
    const hasLostGaps = form === "printed" && narrowCells(row).length === 1;
    const placed = hasLostGaps ? printedUnder(columns, row) : placedUnder(columns, form === "commas", row);
    return { ...row, ...placed, isHeader: header !== undefined };
  });
  return withShownColumns(placed);
}

/** Guesses the meaning of columns that have no suitable header, by comparing the rows. */
function withShownColumns(rows: readonly TableRow[]): readonly TableRow[] {
  const loose = rows.filter(row => !row.isHeader && !isExplained(row)).map(row => ({ ...row, cells: cellsOf(row) }));
  const tables = groupedBy(loose, ({ cells, columns }) => `${cells.length} ${columns}`).values();
  const explained = new Map([...tables].flatMap(explainedTogether).map(row => [row.row, row]));
  return rows.map(row => explained.get(row.row) ?? row);
}

function explainedTogether(table: readonly TableRow[]): readonly TableRow[] {
  const rows = table.map(({ cells }) => cells);
  const columns = columnsShownBy(rows, table[0]?.columns ?? []);
  return table
    .map(row => ({ ...row, columns }))
    .filter(row => isExplained(row) || (columns.length > 0 && !columns.includes("quantity")));
}

function isExplained(row: TableRow): boolean {
  return isCounted(row) || lacksCount(row);
}

function headerIn(row: ListRow): readonly string[] | undefined {
  return isCSVHeader(row) ? row.commas : [narrowCells(row), row.cells].find(isHeaderRow);
}

function printedUnder(columns: Columns, row: ListRow): Pick<TableRow, "cells" | "columns"> {
  const cells = printedCells(row.text, columns);
  return cells ? { cells, columns } : { cells: row.cells, columns: [] };
}

function placedUnder(columns: Columns, isCSV: boolean, row: ListRow): Pick<TableRow, "cells" | "columns"> {
  const narrow = narrowCells(row);
  const read = narrow.length === columns.length ? narrow : cellsOf(row);
  // In a table aligned with spaces, empty cells disappear. In an order form, a code alone has an empty quantity.
  const isLone = !isCSV && read.length === 1 && read.some(holdsCode);
  const cells = isLone ? columns.map((_, place) => read[place] ?? "") : read;
  // If a cell before the quantity is missing, a price may be mistaken for the quantity.
  const mayLackCells = !isCSV && !/[\t|]/.test(row.text) && !cells.includes("") && columns[0] !== "quantity";
  const isPlaced = cells.length === columns.length || (cells.length < columns.length && !mayLackCells);
  return isPlaced && cells.length >= 2 ? { cells, columns } : { cells: row.cells, columns: [] };
}

/** Splits a row into cells at wide gaps. If there are none, splits it at double spaces or at commas. */
function cellsOf(row: ListRow): readonly string[] {
  return [row.cells, narrowCells(row)].find(cells => cells.length > 1) ?? row.commas;
}

/** Splits a row at double spaces. The result may be wrong, because sentences can contain them, too. */
function narrowCells({ text }: ListRow): readonly string[] {
  return /[\t|]/.test(text) ? [] : text.split(/ {2,}/);
}

/** Splits a row into one row for each table, if several tables are next to each other. */
export function rowsBeside(row: TableRow): readonly TableRow[] {
  const width = repeatedAfter(row.columns);
  if (width === null) return [row];
  return Array.from({ length: Math.ceil(row.cells.length / width) }, (_, table) => table * width)
    .map(start => row.cells.slice(start, start + width))
    .map(cells => ({ ...row, cells, text: cells.join("\t").trim(), columns: row.columns.slice(0, width) }));
}

export function lacksCount({ cells, columns }: TableRow): boolean {
  return cells[columns.indexOf("quantity")] === "";
}

/** True if the row's quantity column contains a valid quantity. */
export function isCounted({ cells, columns }: Pick<TableRow, "cells" | "columns">): boolean {
  return countOf(cells[columns.indexOf("quantity")] ?? "") !== null;
}

export function hasSeveral(cells: readonly string[]): boolean {
  return cells.filter(cell => cell !== "").length >= 2;
}
