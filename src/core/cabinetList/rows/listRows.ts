import { trimSpaces } from "../../values/text";
import { withCards } from "../table/cards";
import { csvCells, quoteOpen } from "../table/csv";
import { headingOf, isHeaderRow } from "../table/tableHeader";
import { namesNoItem } from "./titles";

export interface PastedRow {
  /** Line number in the text at which the row begins, from 1. Blank lines are included. */
  readonly row: number;
  /** Line number at which the row ends. Differs from `row` if the row consists of several lines. */
  readonly last: number;
  readonly text: string;
}

export interface ListRow extends PastedRow {
  /** Text of the row, split at tabs, pipes and wide gaps. */
  readonly cells: readonly string[];
  /** Text of the row, split at commas like CSV. */
  readonly commas: readonly string[];
  /** True if a quoted CSV field begins in this row and is never closed. */
  readonly unclosed: boolean;
}

const CELL_BREAK = /[^\S\t]*[\t|][^\S\t]*|[^\S\t]{3,}/;
/** Button labels copied from a web cart: the "Remove" of "Qty: 2 Remove" and "$498.00 Remove". */
const CART_BUTTON =
  /(?<=\b(?:qty|quantity)\W{0,3}\d{1,3}|\$[\d,]+\.\d\d) +(?:remove|delete|edit|save for later)\b(?!.*(?:[a-z]\d|\bthe\b)).*$|(?<! ) +(?:in stock +)?edit \| save for later$/i;
/**
 * Pipes and spaces at both ends of a row, which are removed before it is split into cells. Tabs stay, because they mark
 * empty cells.
 */
const FRAME = /^[^\S\t]*(?:\|[^\S\t]*)?|(?<![^\S\t])[^\S\t]*(?:\|[^\S\t]*)?$/g;

export function pastedRows(text: string): readonly PastedRow[] {
  return withCards(listRows(text)).map(({ row, last, text }) => ({ row, last, text }));
}

/** Replaces the lines `first` to `last` of a text. Null if they don't exist, or if all new lines are blank. */
export function replacingRows(text: string, first: number, last: number, lines: readonly string[]): string | null {
  const old = linesOf(text);
  const fresh = lines.map(line => trimSpaces(line.replace(/[\r\n]+/g, " "))).filter(line => line.trim() !== "");
  if (first < 1 || first > last || last > old.length || fresh.length === 0) return null;
  return [...old.slice(0, first - 1), ...fresh, ...old.slice(last)].join("\n");
}

/** Splits a text into rows, without blank ones. Below a CSV header, quotes enclose a field. Elsewhere they mean inches. */
export function listRows(text: string): readonly ListRow[] {
  const lines = linesOf(text);
  const lastClosing = lines.findLastIndex(closesField);
  const rows: ListRow[] = [];
  let isCSV = false;
  for (let first = 0, last = 0; first < lines.length; first = ++last) {
    const isOpen = isCSV && quoteOpen(lines[first] ?? "", false);
    if (isOpen && first < lastClosing) last = closingLine(lines, first + 1);
    const row = listRow(lines.slice(first, last + 1).join(" "), first, last, isOpen && first === last);
    if (row.text !== "") rows.push(row);
    isCSV ||= isCSVHeader(row);
  }
  return rows;
}

/** True if a row contains the column names of a CSV table. False if a cell names an item, as in "Crown molding, pieces". */
export function isCSVHeader({ cells, commas }: ListRow): boolean {
  const namesItem = (cell: string) => headingOf(cell) === null && !namesNoItem(cell);
  return cells.length < 2 && isHeaderRow(commas) && !commas.some(namesItem);
}

function listRow(copied: string, first: number, last: number, unclosed: boolean): ListRow {
  const whole = copied.replace(CART_BUTTON, "");
  const text = whole.trim();
  const cells = whole.replace(FRAME, "").split(CELL_BREAK);
  return { row: first + 1, last: last + 1, text, cells, commas: csvCells(text), unclosed };
}

/** Finds the line that closes a quoted field. Loops forever if there is none, so the caller has to check first. */
function closingLine(lines: readonly string[], from: number): number {
  let place = from;
  while (!closesField(lines[place] ?? "")) place += 1;
  return place;
}

function closesField(line: string): boolean {
  return !quoteOpen(line, true);
}

export function linesOf(text: string): readonly string[] {
  return text.split(/\r\n?|\n/);
}
