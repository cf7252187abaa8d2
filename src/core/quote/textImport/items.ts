import { importedLineID, makeLine, type QuoteLine } from "../quoteLine";
import { type Amounts, optionalAmount, readNumber } from "./amounts";
import { refusal, TOO_LONG } from "./refusals";
import { isBlank } from "./rows";

const MOST_ITEMS = 2_000;

/**
 * Values from an item's row in the imported text. Null if the row lacks the value. `number` is the item's position in
 * the list.
 */
export interface ItemFields {
  readonly number: number | null;
  readonly name: string;
  readonly sku: string;
  readonly quantity: string;
  readonly unit: string | null;
  readonly rate: string | null;
  readonly total: string | null;
}

export interface ItemRows {
  readonly row: string;
  readonly description: readonly string[];
}

/**
 * Groups each item's row with the rows of its description. The first row always starts an item, so that an invalid row
 * is reported.
 */
export function groupItems(rows: readonly string[], beginsItem: (row: string) => boolean): readonly ItemRows[] {
  const items: { readonly row: string; readonly description: string[] }[] = [];
  for (const row of rows) {
    const last = items.at(-1);
    if (last && !beginsItem(row)) last.description.push(row);
    else if (items.length < MOST_ITEMS) items.push({ row, description: [] });
    else throw refusal(TOO_LONG);
  }
  return items;
}

/**
 * Creates the quote line for an item, without its description. `number` is the item's position in the list, starting at
 * 1.
 */
export function readItem(fields: ItemFields, number: number, amounts: Amounts): QuoteLine {
  const { name, sku } = fields;
  if (fields.number !== null && fields.number !== number) {
    throw refusal(`Items must be numbered in order, starting at 1. Expected item ${number}.`);
  }
  if (isBlank(name)) throw refusal(`Item ${number} needs a name.`);
  const quantity = readNumber(fields.quantity, `Item ${number} quantity`);
  if (quantity.isZero()) throw refusal(`Item ${number} quantity must be greater than zero.`);
  const rate = optionalAmount(amounts, fields.rate, `Item ${number} rate`);
  optionalAmount(amounts, fields.total, `Item ${number} line total`);
  return makeLine({ sourceItemID: importedLineID(), name, sku, unit: fields.unit ?? "", quantity, rate });
}
