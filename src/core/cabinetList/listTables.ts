import { groupedBy } from "../values/lists";
import { isCSVHeader, type ListRow } from "./listRows";
import { printedCells, printedHeader } from "./printedTable";
import { isCountCell } from "./tableCells";
import { columnsShownBy } from "./tableColumns";
import { type Column, columnsOf, isHeaderRow } from "./tableHeader";

/** A row as its table has it. */
export interface TableRow extends ListRow {
  readonly isHeader: boolean;
  /** What its cells hold. Empty where neither a header nor the other rows show it. */
  readonly columns: readonly Column[];
}

/** What the latest header says of the rows below it. */
interface Table {
  readonly columns: readonly Column[];
  /** How its rows are cut: at tabs and gaps, at commas, or by the numbers at their ends. */
  readonly form: "gaps" | "commas" | "printed";
}

const NO_COLUMNS: readonly Column[] = [];

export function inTables(rows: readonly ListRow[]): readonly TableRow[] {
  let table: Table = { columns: NO_COLUMNS, form: "gaps" };
  const placed = rows.map(row => {
    const header = tableBegunBy(row);
    table = header ?? table;
    return { ...row, ...(header ? { columns: NO_COLUMNS } : placedIn(table, row)), isHeader: header !== null };
  });
  return withShownColumns(
    withShownColumns(placed, row => row.cells),
    row => row.commas,
  );
}

/** Rows that their header doesn't explain may show together what their columns hold. */
function withShownColumns(
  rows: readonly TableRow[],
  cellsOf: (row: TableRow) => readonly string[],
): readonly TableRow[] {
  const loose = rows.filter(row => !row.isHeader && !isExplained(row));
  const shown = new Map(
    [...groupedBy(loose, row => row.columns)].map(([key, group]) => [key, columnsShownBy(group.map(cellsOf))]),
  );
  return rows.map(row => {
    const cells = cellsOf(row);
    const columns = shown.get(row.columns) ?? [];
    if (row.isHeader || isExplained(row) || !isCounted(cells, columns)) return row;
    return { ...row, cells, columns: columns.map((column, place) => named(row.columns[place], column)) };
  });
}

/** A header may still say what a text is, where it says nothing of the count. */
function named(header: Column | undefined, shown: Column): Column {
  return shown !== "text" || header === undefined || header === "quantity" || header === "numbering" ? shown : header;
}

/** Under "#" or "No." may stand the count as well as the number of the row. */
function isExplained({ cells, columns }: TableRow): boolean {
  const quantityCell = cells[columns.indexOf("quantity")] ?? "";
  if (!columns.includes("quantity")) return columns.length > 0 && !columns.includes("numbering");
  return quantityCell === "" || isCountCell(quantityCell);
}

function tableBegunBy(row: ListRow): Table | null {
  const printed = hasSeveral(row.cells) ? null : printedHeader(row.text);
  if (printed) return { columns: columnsOf(printed), form: "printed" };
  if (isCSVHeader(row)) return { columns: columnsOf(row.commas), form: "commas" };
  const cells = [row.cells, narrowCells(row)].find(isHeaderRow);
  return cells ? { columns: columnsOf(cells), form: "gaps" } : null;
}

function placedIn(table: Table, row: ListRow): Pick<TableRow, "cells" | "columns"> {
  const cells = cellsIn(table, row);
  const isPlaced = cells.length >= 2 && cells.length <= table.columns.length;
  return isPlaced ? { cells, columns: table.columns } : { cells: row.cells, columns: NO_COLUMNS };
}

function cellsIn({ columns, form }: Table, row: ListRow): readonly string[] {
  const narrow = narrowCells(row);
  if (row.cells.length !== columns.length && narrow.length === columns.length) return narrow;
  if (row.cells.length >= 2 || form === "gaps") return row.cells;
  return form === "commas" ? row.commas : (printedCells(row.text, columns) ?? row.cells);
}

/** In a row whose gaps are as narrow as two spaces, which may also stand within a sentence. */
function narrowCells({ text }: ListRow): readonly string[] {
  return text.includes("\t") ? [] : text.split(/ {2,}/);
}

/** Whether the quantity column has a count. */
export function isCounted(cells: readonly string[], columns: readonly Column[]): boolean {
  return isCountCell(cells[columns.indexOf("quantity")] ?? "");
}

export function hasSeveral(cells: readonly string[]): boolean {
  return cells.filter(cell => cell !== "").length >= 2;
}
