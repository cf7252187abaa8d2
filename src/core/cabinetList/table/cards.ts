import { hasDigit } from "../../language/words";
import { splitWhitespace } from "../../values/text";
import type { ListRow } from "../rows/listRows";
import { holdsCode } from "./tableCells";
import { type Columns, headingOf } from "./tableHeader";

export interface Card extends ListRow {
  readonly columns: Columns;
}

interface Field {
  readonly name: string;
  readonly value: string;
  readonly row: ListRow;
}

const FIELD = /^([a-z #./]{2,24}?)\s*[:=]\s*(\S.*)$/i;
/** In a shopping cart, more may follow: "Qty: 2 Remove" */
const COUNT = /^(qty|quantity)[\s:=]+(\d{1,3})\s*(?:remove\b.*|[$/].*)?$/i;

/** "Code: B30" or only "B30", "Size: 30 x 34.5" and "Qty: 2" in rows of their own are one item, and become its row. */
export function withCards(rows: readonly ListRow[]): readonly (ListRow | Card)[] {
  const placed: (ListRow | Card)[] = [];
  for (let start = 0; start < rows.length; ) {
    const fields = fieldsFrom(rows, start);
    const card = cardOf(fields);
    placed.push(...(card ? [card] : rows.slice(start, start + 1)));
    start += card ? fields.length : 1;
  }
  return placed;
}

/** Those of one card: none has two of a name, and no blank line inside. */
function fieldsFrom(rows: readonly ListRow[], start: number): readonly Field[] {
  const fields: Field[] = [];
  for (let row = rows[start]; row; row = rows[start + fields.length]) {
    // One with a count of its own has none in the next row.
    const isCode = holdsCode(row.text) && splitWhitespace(row.text).filter(hasDigit).length === 1;
    const below = start + fields.length + 1;
    const [next = "", second = ""] = rows.slice(below, below + 2).map(({ text }) => text);
    const isCounted = COUNT.test(next) || (COUNT.test(second) && !hasDigit(next) && hasDigit(row.text));
    const isItem = fields.every(({ name }) => headingOf(name) === "quantity") && (isCode || isCounted);
    const kind = isItem ? "item" : COUNT.test(next) && !hasDigit(row.text) ? "color" : "";
    const [, name = "", value = ""] = COUNT.exec(row.text) ?? FIELD.exec(row.text) ?? ["", kind, row.text];
    const isNext = fields.length === 0 || fields.at(-1)?.row.last === row.row - 1;
    if (headingOf(name) === null || !isNext || fields.some(field => field.name === name)) break;
    fields.push({ name, value, row });
  }
  return fields;
}

function cardOf(fields: readonly Field[]): Card | null {
  const columns = fields.map(({ name }) => headingOf(name));
  const cells = fields.map(({ value }) => value);
  const [first] = fields;
  if (!first || fields.length < 2 || !(columns.includes("quantity") || cells.some(holdsCode))) return null;
  return { ...first.row, last: fields.at(-1)?.row.last ?? first.row.last, text: cells.join("\t"), cells, columns };
}
