import { hasSize, NARROWEST_CABINET, type SizeRole } from "../../language/families";
import { type Shape, shapeOf } from "../../language/skuShape";
import { dimsOf } from "../item/statedSizes";
import { codesIn } from "../text/tokens";
import { workingText } from "../text/workingText";
import { countOf, holdsCode, MONEY, NUMBER_CELL, SIZE_CELL } from "./tableCells";
import type { Column, Columns } from "./tableHeader";

/** Minimum number of rows from which the meaning of a column can be guessed. */
const LEAST_ROWS = 2;
const ROLES = ["width", "height", "depth"] as const;

/** Guesses the content of columns by comparing all rows. Empty if neither quantities nor sizes are found. */
export function columnsShownBy(rows: readonly (readonly string[])[], latest: Columns = []): Columns {
  // If the header's quantity column turned out wrong, its other columns can't be trusted either.
  const header = latest.includes("quantity") ? [] : latest;
  const filled = withoutRemarks(rows);
  if (filled.length < LEAST_ROWS) return [];
  const width = Math.max(...filled.map(cells => cells.length));
  const columns = Array.from({ length: width }, (_, place) => filled.map(cells => cells[place] ?? ""));
  const codes = filled.map(cells => shapeOf(codesIn(workingText(cells.find(holdsCode) ?? ""))[0] ?? ""));
  const sized = columns.map(column => sizeIn(column, codes));
  const shown = columns.map((column, place) => {
    if (sized[place]) return sized[place] === "depth" ? "deep" : "aside";
    const heading = header[place] ?? null;
    const mayNumber = heading === "numbering" || (heading === null && place === 0);
    return mayNumber || heading === null ? shownBy(column, mayNumber) : heading;
  });

  const total = columns.findIndex(
    (column, place) =>
      header[place] === "total" &&
      column.every(cell => isCountOrEmpty(cell) && !/\d{3}/.test(cell)) &&
      columns.some(holdsCounts),
  );
  const quantity = total < 0 ? shown.indexOf("quantity") : total;
  if (quantity < 0) return sized.some(role => role) ? shown : [];
  const other = total < 0 ? "share" : "aside";
  return shown.map((column, place) => (place === quantity ? "quantity" : column === "quantity" ? other : column));
}

/** Removes rows without a code if most rows have one. The removed rows are notes and totals. */
function withoutRemarks(rows: readonly (readonly string[])[]): readonly (readonly string[])[] {
  const coded = rows.filter(cells => cells.some(holdsCode));
  return coded.length * 2 > rows.length ? coded : rows;
}

/**
 * Tells whether a column contains the cabinets' width, height or depth, by comparing it with their codes. Null for
 * other columns.
 */
function sizeIn(column: readonly string[], codes: readonly Shape[]): SizeRole | null {
  const cells = column.filter(cell => cell !== "");
  const isOwn = (role: SizeRole) => (cell: string, row: number) => {
    const [{ value } = { value: "" }] = dimsOf(cell.replace(" 1/2", ".5"));
    const code = codes[row];
    return code && Number(value) >= NARROWEST_CABINET && hasSize(code, role, value);
  };
  if (!cells.every(cell => SIZE_CELL.test(cell))) return null;
  return ROLES.find(role => column.filter(isOwn(role)).length * 2 > cells.length) ?? null;
}

function shownBy(column: readonly string[], mayNumber: boolean): Column {
  if (mayNumber && countsUp(column)) return "aside";
  if (holdsCounts(column)) return "quantity";
  const isPrice = column.some(cell => MONEY.test(cell)) && column.every(cell => cell === "" || NUMBER_CELL.test(cell));
  return isPrice ? "aside" : "text";
}

/** True if a column contains quantities: mostly numbers that are too small for the width of a cabinet. */
function holdsCounts(column: readonly string[]): boolean {
  const counts = column.flatMap(cell => countOf(cell) ?? []);
  const small = counts.filter(count => count < NARROWEST_CABINET);
  return column.every(isCountOrEmpty) && small.length * 2 >= counts.length && counts.some(count => count > 0);
}

function isCountOrEmpty(cell: string): boolean {
  return /^-?$/.test(cell) || (countOf(cell) !== null && !MONEY.test(cell));
}

/** True for row numbers: "1, 2, 3", "010, 020, 030", "C-01, C-02, C-03". Long columns may have gaps. */
function countsUp(column: readonly string[]): boolean {
  const numbers = column.filter(cell => cell !== "").map(cell => Number(/^(?:[a-z]{1,2}-)?(\d+)$/i.exec(cell)?.[1]));
  const [first = 0, second = 0] = numbers;
  const step = second - first;
  const widest = step * (numbers.length - 1) * (numbers.length > 5 ? 1.5 : 1);
  const isRising = numbers.every((number, place) => number > (numbers[place - 1] ?? 0));
  return isRising && (first === step || numbers.length > 2) && (numbers.at(-1) ?? 0) - first <= widest;
}
