import { groupedBy } from "../../values/lists";
import { isCSVHeader, type ListRow } from "../rows/listRows";
import { withCards } from "./cards";
import { countOf, holdsCode } from "./tableCells";
import { columnsShownBy } from "./tableColumns";
import { type Columns, columnsOf, isHeaderRow, repeatedAfter } from "./tableHeader";

/** A row as its table has it. */
export interface TableRow extends ListRow {
  readonly isHeader: boolean;
  /** What its cells hold. Empty where neither a header nor the other rows show it. */
  readonly columns: Columns;
}

/** What the latest header says of the rows below it. */
interface Table {
  readonly columns: Columns;
  /** How its rows are cut: at tabs and gaps or at commas. */
  readonly form: "gaps" | "commas";
}

const NO_COLUMNS: Columns = [];

export function inTables(rows: readonly ListRow[]): readonly TableRow[] {
  let table: Table = { columns: NO_COLUMNS, form: "gaps" };
  const placed = withCards(rows).map(row => {
    if ("columns" in row) return { ...row, isHeader: false };
    const header = tableBegunBy(row);
    table = header ?? table;
    return { ...row, ...(header ? { columns: NO_COLUMNS } : placedIn(table, row)), isHeader: header !== null };
  });
  return withShownColumns(placed);
}

/** Rows that their header doesn't explain may show together what their columns hold. */
function withShownColumns(rows: readonly TableRow[]): readonly TableRow[] {
  const loose = rows.filter(row => !row.isHeader && !isExplained(row)).map(row => ({ ...row, cells: looseCells(row) }));
  const tables = groupedBy(loose, ({ cells, columns }) => `${cells.length} ${columns}`).values();
  const explained = new Map([...tables].flatMap(explainedTogether).map(row => [row.row, row]));
  return rows.map(row => explained.get(row.row) ?? row);
}

/** A header that names the quantity in a wrong place is wrong about the other columns too. */
function explainedTogether(table: readonly TableRow[]): readonly TableRow[] {
  const header = table[0]?.columns ?? NO_COLUMNS;
  const rows = table.map(({ cells }) => cells);
  const columns = columnsShownBy(rows, header.includes("quantity") ? NO_COLUMNS : header);
  return table
    .map(row => ({ ...row, columns }))
    .filter(row => isExplained(row) || (columns.length > 0 && !columns.includes("quantity")));
}

function looseCells(row: ListRow): readonly string[] {
  const narrow = narrowCells(row);
  if (row.cells.length > 1 && narrow.length > row.cells.length) return narrow;
  return row.cells.length < 2 ? row.commas : row.cells;
}

function isExplained(row: TableRow): boolean {
  return isCounted(row) || lacksCount(row);
}

function tableBegunBy(row: ListRow): Table | null {
  if (isCSVHeader(row)) return { columns: columnsOf(row.commas), form: "commas" };
  const cells = [narrowCells(row), row.cells].find(isHeaderRow);
  return cells ? { columns: columnsOf(cells), form: "gaps" } : null;
}

function placedIn(table: Table, row: ListRow): Pick<TableRow, "cells" | "columns"> {
  const read = cellsIn(table, row);
  // Between spaces the empty quantity of an order form leaves no trace.
  const isLone = read.length === 1 && table.form === "gaps" && read.some(holdsCode);
  const cells = isLone ? [...read, ...table.columns.slice(1).map(() => "")] : read;
  const isPlaced = cells.length >= 2 && cells.length <= table.columns.length && !mayLackCells(table, row, cells);
  return isPlaced ? { cells, columns: table.columns } : { cells: row.cells, columns: NO_COLUMNS };
}

/** Between spaces an empty cell leaves no trace. If it is before the quantity, a price may seem to be that. */
function mayLackCells({ columns, form }: Table, { text }: ListRow, cells: readonly string[]): boolean {
  if (form !== "gaps" || /[\t|]/.test(text) || cells.includes("") || cells.length === columns.length) return false;
  return columns.slice(0, columns.indexOf("quantity")).some(column => column !== "numbering" && column !== "aside");
}

function cellsIn({ columns, form }: Table, row: ListRow): readonly string[] {
  const narrow = narrowCells(row);
  if (row.cells.length !== columns.length && narrow.length === columns.length) return narrow;
  if (row.cells.length >= 2 || form === "gaps") return row.cells;
  return row.commas;
}

/** In a row whose gaps are as narrow as two spaces, which may also stand within a sentence. */
function narrowCells({ text }: ListRow): readonly string[] {
  return /[\t|]/.test(text) ? [] : text.split(/ {2,}/);
}

/** The rows of tables that stand side by side. */
export function rowsBeside(row: TableRow): readonly TableRow[] {
  const width = repeatedAfter(row.columns);
  if (width === null) return [row];
  return Array.from({ length: Math.ceil(row.cells.length / width) }, (_, table) => table * width)
    .map(start => row.cells.slice(start, start + width))
    .map(cells => ({ ...row, cells, text: cells.join("\t").trim(), columns: row.columns.slice(0, width) }))
    .filter(({ text }) => text !== "");
}

export function lacksCount({ cells, columns }: TableRow): boolean {
  return cells[columns.indexOf("quantity")] === "";
}

/** Whether the quantity column has a count. */
export function isCounted({ cells, columns }: Pick<TableRow, "cells" | "columns">): boolean {
  return countOf(cells[columns.indexOf("quantity")] ?? "") !== null;
}

export function hasSeveral(cells: readonly string[]): boolean {
  return cells.filter(cell => cell !== "").length >= 2;
}
