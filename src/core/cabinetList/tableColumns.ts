import { NARROWEST_CABINET } from "./families";
import { isCountCell, MONEY, NUMBER_CELL } from "./tableCells";
import type { Column } from "./tableHeader";

/** Fewer rows show nothing. */
const LEAST_ROWS = 2;

/**
 * What the columns of a table without a header hold, as all its rows show together: one that counts up numbers them, and
 * one of small whole numbers is the quantity. Empty where there are several such.
 */
export function columnsShownBy(rows: readonly (readonly string[])[]): readonly Column[] {
  const filled = rows.filter(isFilled);
  if (filled.length < LEAST_ROWS) return [];
  const width = Math.max(...filled.map(cells => cells.length));
  const columns = Array.from({ length: width }, (_, place) => filled.map(cells => cells[place] ?? ""));
  const numbering = columns.find((column, place) => place === 0 && countsUp(column));
  const quantities = columns.filter(column => column !== numbering && holdsCounts(column));
  if (quantities.length !== 1) return [];
  return columns.map(column => {
    if (column === numbering) return "aside";
    if (column === quantities[0]) return "quantity";
    return holdsPrices(column) ? "aside" : "text";
  });
}

/** Unlike a title, which leaves most of its row empty. */
function isFilled(cells: readonly string[]): boolean {
  const { length } = cells.filter(cell => cell !== "");
  return length >= 2 && length * 2 >= cells.length;
}

/** No cabinet is narrower than the smallest of them, so they are no sizes. */
function holdsCounts(column: readonly string[]): boolean {
  return (
    column.every(cell => isCountCell(cell) && !MONEY.test(cell)) &&
    column.some(cell => Number.parseInt(cell.replace(/^\D+/, ""), 10) < NARROWEST_CABINET)
  );
}

function holdsPrices(column: readonly string[]): boolean {
  const cells = column.filter(cell => cell !== "");
  const isMoney = cells.some(cell => MONEY.test(cell)) || cells.every(cell => cell.length === 3);
  return isMoney && cells.every(cell => NUMBER_CELL.test(cell));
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
