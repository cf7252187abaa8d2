import { trimSpaces } from "../../values/text";
import { withCards } from "../table/cards";
import { csvCells, quoteOpen } from "../table/csv";
import { headingOf, isHeaderRow } from "../table/tableHeader";
import { namesNoItem } from "./titles";

export interface PastedRow {
  /** The number of its first line. Lines count from 1, the blank ones too. */
  readonly row: number;
  /** That of its last line: a quoted field or cell may run over several. */
  readonly last: number;
  readonly text: string;
}

export interface ListRow extends PastedRow {
  /** Cut at tabs, pipes and wide gaps. */
  readonly cells: readonly string[];
  /** Read as CSV. */
  readonly commas: readonly string[];
  /** A quoted CSV field begins here, and the text ends before it does. */
  readonly unclosed: boolean;
}

const CELL_BREAK = /[^\S\t]*[\t|][^\S\t]*|[^\S\t]{3,}/;
/** "Qty: 2 Remove" */
const CART_BUTTON = /(?<=\b(?:qty|quantity)\W{0,3}\d{1,3}) +(?:remove|delete|edit|save for later)\b.*$/i;
/** A pipe at the end of a row, with its padding, makes no cell. A tab there does. */
const FRAME = /^[^\S\t]*(?:\|[^\S\t]*)?|(?<![^\S\t])[^\S\t]*(?:\|[^\S\t]*)?$/g;

export function pastedRows(text: string): readonly PastedRow[] {
  return withCards(listRows(text)).map(({ row, last, text }) => ({ row, last, text }));
}

/** The text with other lines in place of its lines `first` to `last`. Null if it has none such, or all new are blank. */
export function replacingRows(text: string, first: number, last: number, lines: readonly string[]): string | null {
  const old = linesOf(text);
  const fresh = lines.map(line => trimSpaces(line.replace(/[\r\n]+/g, " "))).filter(line => line.trim() !== "");
  if (first < 1 || first > last || last > old.length || fresh.length === 0) return null;
  return [...old.slice(0, first - 1), ...fresh, ...old.slice(last)].join("\n");
}

/** The rows that aren't blank. Quotes mean something after a CSV header: elsewhere they are inch marks. */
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

/** "Crown molding, pieces" is an item. */
export function isCSVHeader({ cells, commas }: ListRow): boolean {
  const namesItem = (cell: string) => headingOf(cell) === null && !namesNoItem(cell);
  return cells.length < 2 && isHeaderRow(commas) && !commas.some(namesItem);
}

function listRow(whole: string, first: number, last: number, unclosed: boolean): ListRow {
  const text = whole.replace(CART_BUTTON, "").trim();
  const cells = whole.replace(FRAME, "").split(CELL_BREAK);
  return { row: first + 1, last: last + 1, text, cells, commas: csvCells(text), unclosed };
}

/** There has to be one. */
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
