import { isWhitespace, splitAtFirst, splitAtLast, trimSpaces } from "../../values/text";
import type { QuoteLine } from "../quoteLine";
import { AFTER_SKU, INDENT, looksLikeLegacyItem, NOT_PROVIDED } from "../textPieces";
import { type Amounts, legacyAmounts } from "./amounts";
import type { ImportedCharges, ImportedHeading, ImportedQuote } from "./importedQuote";
import { groupItems, type ItemFields, readItem } from "./items";
import { NOT_A_QUOTE, refusal } from "./refusals";
import { customerNamed, isBlank, numberedRow, plainSpaces, requiredValue, withoutLeadingBlanks } from "./rows";
import { checkSum, readDiscount, readShipping, readTax } from "./totalRows";

const FEWEST_ROWS = 7;
const AMOUNT = /^([A-Za-z]{3} )?-?\d[\d,]*(\.\d+)?$/;

/**
 * True if the row is an item in the old text format of quote pictures. A text without such a row is read in the format
 * of "Copy text".
 */
export function isLegacyItemRow(row: string): boolean {
  const total = isWhitespace(row.charAt(0)) ? null : itemFields(plainSpaces(row))?.total;
  return total === NOT_PROVIDED || AMOUNT.test(total ?? "");
}

/**
 * Reads the old text format of quote pictures. Rejects a text whose title names a customer, because titles never do in
 * this format.
 */
export function readLegacyForm(titleCustomer: string | null, rows: readonly string[]): ImportedQuote {
  if (titleCustomer !== null || rows.length < FEWEST_ROWS) throw refusal(NOT_A_QUOTE);
  const { heading, rest } = readHeading(rows);
  const [title = "", ...body] = withoutLeadingBlanks(rest);
  if (trimSpaces(title) !== "Items:") throw refusal("The quote is missing its Items section.");
  // Descriptions may contain blank rows, so the totals are counted from the end.
  const totalCount = body.at(-4)?.startsWith("Discount: ") ? 5 : 4;
  const gap = body.at(-totalCount - 1);
  if (gap === undefined || !isBlank(gap)) throw refusal("The quote is missing its complete totals section.");
  const amounts = legacyAmounts(heading.currencyCode);
  const charges = readTotals(body.slice(-totalCount), amounts);
  return { ...heading, ...charges, lines: readLines(body.slice(0, -totalCount - 1), amounts), linesWithoutUnits: [] };
}

function readHeading(rows: readonly string[]): { readonly heading: ImportedHeading; readonly rest: readonly string[] } {
  const customerName = customerNamed(requiredValue(rows[0], "Customer"));
  let next = 1;
  const take = (label: string) => (rows[next]?.startsWith(`${label}: `) ? requiredValue(rows[next++], label) : null);
  const heading = { customerName, currencyCode: take("Currency"), locationName: take("Location") };
  take("Price list");
  return { heading, rest: rows.slice(next) };
}

function readTotals(rows: readonly string[], amounts: Amounts): ImportedCharges {
  const discount = rows.length === 5 ? readDiscount(rows[1]) : null;
  checkSum(rows[0], "Subtotal", amounts);
  const [first, second, total] = rows.slice(-3);
  const [shipping, tax] = first?.startsWith("Shipping: ") ? [first, second] : [second, first];
  const charges = { discount, shippingCharge: readShipping(shipping, amounts), ...readTax(tax, amounts) };
  checkSum(total, "Estimated total", amounts);
  return charges;
}

function readLines(rows: readonly string[], amounts: Amounts): readonly QuoteLine[] {
  return groupItems(rows, row => !row.startsWith(INDENT) && looksLikeLegacyItem(row)).map((item, place) => {
    const number = place + 1;
    const fields = itemFields(item.row);
    if (!fields) throw refusal(`Item ${number} is incomplete. Keep its name, quantity, rate, and line total.`);
    return { ...readItem(fields, number, amounts), description: descriptionText(item.description, number) };
  });
}

/**
 * Reads "1. B30 — Base cabinet | Qty 2 pcs | Rate USD 189.00 | Line total USD 378.00". Splits the row from its end,
 * because the name may contain the separators.
 */
function itemFields(row: string): ItemFields | null {
  const numbered = numberedRow(row);
  if (!numbered) return null;
  const [priced, total] = splitAtLast(numbered.rest, " | Line total ");
  const [counted, rate] = splitAtLast(priced, " | Rate ");
  const [identity, count] = splitAtLast(counted, " | Qty ");
  if (!count || !rate || !total) return null;
  const [first, name] = splitAtFirst(identity, AFTER_SKU);
  const [quantity, unit] = splitAtFirst(count, " ");
  const nameAndSKU = name === null ? { name: first, sku: "" } : { name, sku: first };
  return { number: numbered.number, ...nameAndSKU, quantity, unit: unit ?? "", rate, total };
}

/** Returns an item's description without the indentation that was added when the text was written. */
function descriptionText(rows: readonly string[], number: number): string {
  if (rows[0]?.startsWith(INDENT) === false) {
    throw refusal(`Item ${number}'s description or the following item is malformed. Paste the complete copied text.`);
  }
  return rows
    .map((row, place) => (place === 0 || looksLikeLegacyItem(row) ? row.slice(INDENT.length) : row))
    .join("\n");
}
