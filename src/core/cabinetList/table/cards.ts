import { asciiFold } from "../../language/asciiFold";
import { phraseAmong } from "../../language/familyPhrases";
import { hasDigit, wordsOf } from "../../language/words";
import { splitWhitespace } from "../../values/text";
import type { ListRow } from "../rows/listRows";
import { holdsCode } from "./tableCells";
import { type Columns, headingOf } from "./tableHeader";

export interface Card extends ListRow {
  readonly columns: Columns;
}

interface Field {
  /** Empty for one without a label. */
  readonly name: string;
  readonly value: string;
  readonly row: ListRow;
}

/** Any words that begin a cell, or one that heads columns: "Swing: left | Qty: 2", "Item: B30 Qty: 2" */
const LABEL =
  /(?=[a-z#])(?<=^[^\w#]*|[\t|,;/] *| {2})([a-z#][a-z #./()]{0,23}?)(?: {0,3}[:=](?!\/)| -(?= ))|(?<= )((?:how )?[a-z]{1,24}):/gi;
const AROUND_VALUE = /^[\s|,;/]+|(?<![\s|,;/])[\s|,;/]+$/g;
/** In a shopping cart, more may follow: "Qty: 2 Remove" */
const COUNT = /^\W*(qty|quantity)(?:[\s:=]+| - )(\d{1,3})\s*(?:remove\b.*|[$/].*)?$/i;

/**
 * What is labelled is a row of a table, whether its fields stand in one line or below each other: "Item: B30 | Qty: 2", or "Qty: 2"
 * above "B30" and "Size: 30 x 34.5".
 */
export function withCards(rows: readonly ListRow[]): readonly (ListRow | Card)[] {
  const placed: (ListRow | Card)[] = [];
  for (let start = 0; start < rows.length; ) {
    const fields = fieldsFrom(rows, start);
    const card = cardOf(fields);
    const more = card ? fields.filter(isMore).map(({ row, value }) => ({ ...row, text: value, cells: [value] })) : [];
    placed.push(...(card ? [card, ...more] : rows.slice(start, start + 1)));
    start += card ? new Set(fields.map(({ row }) => row)).size : 1;
  }
  return placed;
}

/** Those of one card: none has two of a name, and no blank line inside. It ends with a name that heads columns. */
function fieldsFrom(rows: readonly ListRow[], start: number): readonly Field[] {
  const fields: Field[] = [];
  for (let place = start; place < rows.length; place += 1) {
    const own = fieldsIn(rows, place, fields);
    const names = [...fields, ...own].map(({ name }) => name);
    const isNext = place === start || rows[place - 1]?.last === (rows[place]?.row ?? 0) - 1;
    const isOther = own.length > 1 && fields.length > 0 && !cardOf(fields.concat(own.slice(0, 1)));
    const isBegun = fields.length > 0 || own.some(isKnown) || COUNT.test(rows[place + 1]?.text ?? "");
    if (own.length === 0 || !isBegun || !isNext || isOther || new Set(names).size < names.length) break;
    fields.push(...own);
  }
  const last = fields.findLast(isKnown)?.row.row ?? 0;
  return fields.filter(({ row }) => row.row <= last);
}

function fieldsIn(rows: readonly ListRow[], place: number, above: readonly Field[]): readonly Field[] {
  const [row, next = "", second = ""] = [rows[place], ...rows.slice(place + 1, place + 3).map(({ text }) => text)];
  if (!row) return [];
  const [, name = "", count = ""] = COUNT.exec(row.text) ?? [];
  if (name) return [{ name: name.toLowerCase(), value: count, row }];
  const labels = [...row.text.matchAll(LABEL)].filter(
    ([label, name, within = ""]) => (name && !label.endsWith("-")) || headingOf(name ?? within) !== null,
  );
  const [first] = labels;
  if (first) {
    const lead = row.text.slice(0, first.index).replace(AROUND_VALUE, "");
    const fields = labels.map(({ 0: label, 1: name, 2: within = "", index }, place) => {
      const value = row.text.slice(index + label.length, labels[place + 1]?.index).replace(AROUND_VALUE, "");
      return { name: (name ?? within).toLowerCase(), value, row };
    });
    return /[a-z]/i.test(lead) ? [{ name: "", value: lead, row }, ...fields] : fields;
  }
  // One with a count of its own has none in the next row.
  const isCode = holdsCode(row.text) && splitWhitespace(row.text).filter(hasDigit).length === 1;
  const isNumber = headingOf(row.text) !== null && !holdsCode(row.text); // Line 2
  const isCounted = COUNT.test(next) || (COUNT.test(second) && !hasDigit(next) && hasDigit(row.text));
  const isItem = above.every(({ name }) => headingOf(name) === "quantity") && !isNumber && (isCode || isCounted);
  if (isItem) return [{ name: "", value: row.text, row }];
  return COUNT.test(next) && !hasDigit(row.text) ? [{ name: "color", value: row.text, row }] : [];
}

function isKnown({ name }: Field): boolean {
  return name === "" || headingOf(name) !== null;
}

/** "Notes: add 2 roll out trays" */
function isMore({ name, value }: Field): boolean {
  return headingOf(name) === "notes" && /^(?:add|also|plus)\b/i.test(value);
}

/** It stands where its item does. */
function cardOf(all: readonly Field[]): Card | null {
  const fields = all.filter(field => !isMore(field));
  const columns = fields.map(({ name }) => headingOf(name));
  const cells = fields.map(({ value }) => value);
  const isKind = (cell: string, place: number) => columns[place] === "text" && phraseAmong(wordsOf(asciiFold(cell)));
  const isItem = columns.includes("quantity") || cells.some(holdsCode) || cells.some(isKind);
  if (fields.length < 2 || !isItem || fields.filter(isKnown).length * 2 < fields.length) return null;
  const named =
    fields.find(({ value }) => holdsCode(value)) ?? fields.find(({ name }) => headingOf(name) !== "quantity");
  const row = (named ?? fields[0])?.row;
  return row ? { ...row, text: cells.join("\t"), cells, columns } : null;
}
