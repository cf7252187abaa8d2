import { NARROWEST_CABINET } from "./families";
import { countOf, MONEY, NUMBER_CELL } from "./tableCells";
import type { Column, Columns } from "./tableHeader";

/** Fewer rows show nothing. */
const LEAST_ROWS = 2;

/**
 * What the columns of a table hold that its header leaves open, as all rows show together: one that counts up numbers them,
 * and one of small whole numbers is the quantity. Empty where none is.
 */
export function columnsShownBy(rows: readonly (readonly string[])[], header: Columns): Columns {
  const filled = rows.filter(isFilled);
  if (filled.length < LEAST_ROWS) return [];
  const width = Math.max(...filled.map(cells => cells.length));
  const columns = Array.from({ length: width }, (_, place) => filled.map(cells => cells[place] ?? ""));
  const shown = columns.map((column, place) => {
    const heading = header[place] ?? null;
    const mayNumber = heading === "numbering" || (heading === null && place === 0);
    return mayNumber || heading === null ? shownBy(column, mayNumber) : heading;
  });
  const quantity = shown.indexOf("quantity");
  if (quantity < 0) return [];
  return shown.map((column, place) => (column === "quantity" && place > quantity ? "otherCount" : column));
}

function shownBy(column: readonly string[], mayNumber: boolean): Column {
  if (mayNumber && countsUp(column)) return "aside";
  if (holdsCounts(column)) return "quantity";
  return holdsPrices(column) ? "aside" : "text";
}

/** Unlike a title, which leaves most of its row empty. */
function isFilled(cells: readonly string[]): boolean {
  const { length } = cells.filter(cell => cell !== "");
  return length >= 2 && length * 2 >= cells.length;
}

/** Most are less than any cabinet's width, so they are no sizes. */
function holdsCounts(column: readonly string[]): boolean {
  const counts = column.flatMap(cell => (MONEY.test(cell) ? [] : (countOf(cell) ?? [])));
  const small = counts.filter(count => count < NARROWEST_CABINET);
  return counts.length === column.length && small.length * 2 >= column.length && counts.some(count => count > 0);
}

function holdsPrices(column: readonly string[]): boolean {
  const cells = column.filter(cell => cell !== "");
  return cells.some(cell => MONEY.test(cell)) && cells.every(cell => NUMBER_CELL.test(cell));
}

/** "1, 2, 3", "010, 020, 030" and "C-01, C-02, C-03" */
function countsUp(column: readonly string[]): boolean {
  const numbers = column.map(cell => Number(/^(?:[a-z]{1,2}-)?(\d+)$/i.exec(cell)?.[1]));
  const [first = 0, second = 0] = numbers;
  const step = second - first;
  return (
    step > 0 &&
    (first === step || numbers.length > 2) &&
    numbers.every((number, place) => number === first + place * step)
  );
}
