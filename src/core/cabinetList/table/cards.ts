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
  readonly place: number;
}

/** Any words that begin a cell, or one that heads columns: "Swing: left | Qty: 2", "Item: B30 Qty: 2" */
const LABEL =
  /(?=[a-z#])(?<=^[^\w#]*|[\t|,;/] *| {2})([a-z#][a-z #./()]{0,23}?)(?: {0,3}[:=](?!\/)| -(?= ))|(?<= )((?:how )?[a-z]{1,24}):/gi;
const AROUND_VALUE = /^[\s|,;/]+|(?<![\s|,;/])[\s|,;/]+$/g;
/** In a shopping cart, more may follow: "Qty: 2 Remove" */
const COUNT = /^\W*(qty|quantity)(?:[\s:=]+| - )(\d{1,3})\s*(?:remove\b.*|[$/].*)?$/i;

/**
 * What is labelled is a row of a table, in one line or below each other: "Item: B30 | Qty: 2", or "Qty: 2" above "B30" and
 * "Size: 30 x 34.5".
 */
export function withCards(rows: readonly ListRow[]): readonly (ListRow | Card)[] {
  const placed: (ListRow | Card)[] = [];
  for (let place = 0; place < rows.length; place += 1) {
    const fields = fieldsFrom(rows, place);
    const last = rows[fields.at(-1)?.place ?? place];
    const row = rows[place];
    if (!row || !last) break;
    const card = isCard(fields);
    const cells = fields.map(({ value }) => value);
    const columns = fields.map(({ name }) => headingOf(name));
    placed.push(card ? { ...row, last: last.last, text: cells.join("\t"), cells, columns } : row);
    if (card) place = fields.at(-1)?.place ?? place;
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
    const isOther = own.length > 1 && fields.length > 0 && !isCard([...fields, ...own.slice(0, 1)]);
    const isBegun = fields.length > 0 || own.some(isKnown) || COUNT.test(rows[place + 1]?.text ?? "");
    if (own.length === 0 || !isBegun || !isNext || isOther || new Set(names).size < names.length) break;
    fields.push(...own);
  }
  const last = fields.findLast(isKnown)?.place ?? 0;
  return fields.filter(({ place }) => place <= last);
}

function fieldsIn(rows: readonly ListRow[], place: number, above: readonly Field[]): readonly Field[] {
  const [text = "", next = "", second = ""] = rows.slice(place, place + 3).map(({ text }) => text);
  const [, counted, count = ""] = COUNT.exec(text) ?? [];
  if (counted) return [{ name: counted.toLowerCase(), value: count, place }];
  const labels = [...text.matchAll(LABEL)].filter(
    ([label, name, within = ""]) => (name && !label.endsWith("-")) || headingOf(name ?? within) !== null,
  );
  const lead = text.slice(0, labels[0]?.index).replace(AROUND_VALUE, "");
  const fields = labels.map(({ 0: label, 1: name, 2: within = "", index }, each) => {
    const value = text.slice(index + label.length, labels[each + 1]?.index).replace(AROUND_VALUE, "");
    return { name: (name ?? within).toLowerCase(), value, place };
  });
  const item = { name: "", value: lead, place };
  const isTitle = (lead !== "" || !fields.some(isKnown)) && fields.every(({ value }) => value === "");
  if (fields.length > 0) return isTitle ? [] : /[a-z]/i.test(lead) ? [item, ...fields] : fields;

  // One with a count of its own has none in the next row.
  const isCode = holdsCode(text) && splitWhitespace(text).filter(hasDigit).length === 1;
  const isCounted = COUNT.test(next) || (COUNT.test(second) && !hasDigit(next) && hasDigit(text));
  const isNumber = headingOf(text) !== null && !holdsCode(text); // Line 2
  const counts = above.filter(({ name }) => headingOf(name) === "quantity").length;
  if (counts === above.length) return !isNumber && (isCode || isCounted) ? [item] : [];
  return counts === 0 && COUNT.test(next) && !hasDigit(text) ? [{ ...item, name: "color" }] : [];
}

function isKnown({ name }: Field): boolean {
  return name === "" || headingOf(name) !== null;
}

function isCard(fields: readonly Field[]): boolean {
  const isItem = ({ name, value }: Field) =>
    headingOf(name) === "quantity" ||
    holdsCode(value) ||
    (headingOf(name) === "text" && phraseAmong(wordsOf(asciiFold(value))) !== null);
  return fields.length > 1 && fields.some(isItem) && fields.filter(isKnown).length * 2 >= fields.length;
}
