import { asciiFold } from "./asciiFold";
import { hasContactDetails, withoutContactDetails } from "./contactDetails";
import { isCSVHeader, type ListRow, listRows } from "./listRows";
import { pattern } from "./patterns";
import { UNCLOSED_NOTE } from "./quantityNotes";
import { splitCounts } from "./splitCounts";
import { splitItems } from "./splitItems";
import { bodyUnderHeader, bodyWithoutHeader, type RowBody } from "./tableCells";
import { type Column, columnsOf, isHeaderRow } from "./tableHeader";
import { type IsSKU, runsAt, tokensOf } from "./tokens";
import { workingText } from "./workingText";

/** The piece of a row that names one item. */
export interface ListPart extends RowBody {
  readonly row: number;
  /** The row's whole text, where contact details were cut out of it. */
  readonly contact: string | null;
}

/** What names no item, and is shown as passed over. */
export interface IgnoredRow {
  readonly row: number;
  readonly text: string;
}

/** What the latest header says of the rows below it. */
interface Table {
  readonly columns: readonly Column[];
  readonly isCSV: boolean;
}

const TOTALS = /sub *total|(?:grand )?total|(?:sales )?tax|shipping|delivery|freight|discount|balance|deposit/;
const GREETING_WORDS = /hi|hello|hey|dear|thanks|thank you|thx|regards|best|cheers|sincerely/;
const NO_ITEM = pattern`^(?:${TOTALS}|amount due|price|${GREETING_WORDS}|sent from)\b`;
const LEADING_GREETING = new RegExp(pattern`^${GREETING_WORDS}\b[\s,.!:;-]*`, "i");
const BULLET = /^(?:[-*•·▪◦‣>]+|\[ ?\])\s+/;
const NUMBERING = /^(\d{1,3})[.)]\s+/;

/** Each row gives at least one part, or is ignored: nothing that was pasted goes unseen. */
export function partsOf(text: string, isSKU: IsSKU): { parts: readonly ListPart[]; ignored: readonly IgnoredRow[] } {
  const rows = listRows(text);
  const isNumbered = countsUpFromOne(rows);
  const parts: (readonly ListPart[])[] = [];
  const ignored: IgnoredRow[] = [];
  let table: Table = { columns: [], isCSV: false };
  for (const row of rows) {
    const header = tableBegunBy(row, table);
    const own = header ? [] : rowParts(row, table, isNumbered, isSKU);
    if (own.length === 0) ignored.push({ row: row.row, text: row.text });
    parts.push(own);
    table = header ?? table;
  }
  return { parts: parts.flat(), ignored };
}

function rowParts(row: ListRow, table: Table, isNumbered: boolean, isSKU: IsSKU): readonly ListPart[] {
  const cells = cellsOf(row, table);
  const contact = !hasSeveral(cells) && hasContactDetails(row.text) ? row.text : null;
  const text = contact ? withoutContactDetails(row.text) : row.text;
  if (isTotalOrGreeting(row) && !namesCatalogCode(text, isSKU)) return [];

  const body = bodyOf(cells, table, text.replace(LEADING_GREETING, ""));
  const doubt = row.unclosed ? UNCLOSED_NOTE : body.doubt;
  return splitItems(withoutListMarks(body.text, isNumbered))
    .flatMap(item => (body.columnQuantity === null ? splitCounts(item, isSKU) : item))
    .map(item => ({ row: row.row, text: item, columnQuantity: body.columnQuantity, doubt, contact }));
}

function tableBegunBy(row: ListRow, table: Table): Table | null {
  const cells = cellsOf(row, table);
  return isHeaderRow(cells) ? { columns: columnsOf(cells), isCSV: cells === row.commas } : null;
}

function cellsOf(row: ListRow, table: Table): readonly string[] {
  const isRecord = table.isCSV && row.cells.length < 2 && fits(row.commas, table);
  return isRecord || isCSVHeader(row) ? row.commas : row.cells;
}

function bodyOf(cells: readonly string[], table: Table, text: string): RowBody {
  if (fits(cells, table)) return bodyUnderHeader(cells, table.columns);
  return hasSeveral(cells) ? bodyWithoutHeader(cells) : { text, columnQuantity: null, doubt: null };
}

function fits(cells: readonly string[], { columns }: Table): boolean {
  return cells.length >= 2 && cells.length <= columns.length;
}

function hasSeveral(cells: readonly string[]): boolean {
  return cells.filter(cell => cell !== "").length >= 2;
}

function isTotalOrGreeting({ text }: ListRow): boolean {
  return NO_ITEM.test(asciiFold(text));
}

/** Only a code with a digit counts: "shoe" and "paint" are words too. */
function namesCatalogCode(text: string, isSKU: IsSKU): boolean {
  const tokens = tokensOf(workingText(text));
  const isCode = (joined: string) => /\d/.test(joined) && isSKU(joined);
  return tokens.some((_, start) => runsAt(tokens, start).some(run => isCode(run.join(""))));
}

/** Numbers that run 1, 2, 3 number the rows. Any others may be counts. */
function countsUpFromOne(rows: readonly ListRow[]): boolean {
  const numbers = rows.flatMap(({ text }) => NUMBERING.exec(text.replace(BULLET, ""))?.[1] ?? []);
  return numbers.length >= 2 && numbers.every((number, place) => Number(number) === place + 1);
}

function withoutListMarks(body: string, isNumbered: boolean): string {
  const text = body.replace(BULLET, "");
  return isNumbered ? text.replace(NUMBERING, "") : text;
}
