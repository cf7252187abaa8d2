import { Decimal } from "../../values/decimal";
import { trimSpaces } from "../../values/text";
import type { QuoteLine } from "../quoteLine";
import { NO_ITEMS } from "../textPieces";
import { type Amounts, CopiedAmounts } from "./amounts";
import { copiedItemFields } from "./copiedItemRow";
import {
  type ImportedCharges,
  type ImportedHeading,
  type ImportedItems,
  type ImportedQuote,
  NO_TAX,
} from "./importedQuote";
import { groupItems, readItem } from "./items";
import { refusal, shown } from "./refusals";
import { customerNamed, isBlank, plainSpaces, rowValue, withoutLeadingBlanks } from "./rows";
import { checkSum, readAssembly, readDiscount, readShipping, readTax } from "./totalRows";

const HEADING_LABELS = ["Customer", "Currency", "Location", "Price list"];
const TOTAL_ROW = /^(?:(?:Subtotal|Discount|Shipping|Assembly|Total|Estimated total)(?=: )|Tax(?=: | \())/;
const LAST_ROW = /^(Total|Estimated total): /;

/** Copy text or Copy simple: the rows after the title, and the customer that the title names. */
export function readCopiedForm(titleCustomer: string | null, pasted: readonly string[]): ImportedQuote {
  const rows = pasted.map(withPlainSpaces);
  const firstBlank = rows.findIndex(isBlank);
  const headingEnd = firstBlank < 0 ? rows.length : firstBlank;
  const heading = readHeading(titleCustomer, rows.slice(0, headingEnd));
  const body = rows.slice(headingEnd);
  const totalsStart = startOfTotals(body);
  const amounts = new CopiedAmounts(heading.currencyCode);
  const charges = readTotals(body.slice(totalsStart), amounts);
  const items = readItems(itemSection(body.slice(0, totalsStart)), amounts);
  return { ...heading, ...charges, ...items, currencyCode: amounts.currencyCode };
}

/** A description keeps the no-break spaces after its indentation. */
function withPlainSpaces(row: string): string {
  const [indentation] = /^[ \t\u00a0]+/.exec(row) ?? [row];
  return plainSpaces(indentation) + row.slice(indentation.length);
}

function readHeading(titleCustomer: string | null, rows: readonly string[]): ImportedHeading {
  const stray = rows.find(row => HEADING_LABELS.every(label => rowValue(row, label) === null));
  if (stray !== undefined) {
    const line = `Line ${rows.indexOf(stray) + 2}, “${shown(stray)}”`;
    throw refusal(`${line}, isn't part of a quote's heading. Leave a blank line before the items.`);
  }
  const last = (label: string) => rows.map(row => rowValue(row, label)).findLast(value => value !== null) ?? null;
  const customer = last("Customer");
  return {
    customerName: customer === null ? titleCustomer : customerNamed(customer),
    currencyCode: last("Currency"),
    locationName: last("Location"),
  };
}

function startOfTotals(body: readonly string[]): number {
  const start = body.findLastIndex(row => !TOTAL_ROW.test(row)) + 1;
  if (start === body.length) throw refusal("The quote is missing its totals, such as its Total line.");
  if (!isBlank(body[start - 1] ?? "")) throw refusal("Leave a blank line before the quote's totals.");
  if (!LAST_ROW.test(body.at(-1) ?? "")) {
    throw refusal("The quote's totals end without its Total line. Copy the whole quote, including Total.");
  }
  return start;
}

function readTotals(rows: readonly string[], amounts: Amounts): ImportedCharges {
  let charges: ImportedCharges = { ...NO_TAX, shippingCharge: Decimal.zero, discount: null };
  const met = new Set<string>();
  for (const row of rows) {
    const [label = ""] = TOTAL_ROW.exec(row) ?? [];
    const kind = label === "Estimated total" ? "Total" : label;
    if (met.has(kind)) throw refusal(`The quote has more than one ${label} line.`);
    met.add(kind);
    if (kind === "Discount") charges = { ...charges, discount: readDiscount(row) };
    else if (kind === "Shipping") charges = { ...charges, shippingCharge: readShipping(row, amounts) };
    else if (kind === "Assembly") charges = { ...charges, assemblyFee: readAssembly(row, amounts) };
    else if (kind === "Tax") charges = { ...charges, ...readTax(row, amounts) };
    else checkSum(row, label, amounts);
  }
  return charges;
}

/** From the first item on. Empty for a quote without items. */
function itemSection(between: readonly string[]): readonly string[] {
  const titled = withoutLeadingBlanks(between);
  const rows = trimSpaces(titled[0] ?? "") === "Items:" ? withoutLeadingBlanks(titled.slice(1)) : titled;
  return trimSpaces(rows[0] ?? "") === NO_ITEMS && rows.slice(1).every(isBlank) ? [] : rows;
}

function readItems(rows: readonly string[], amounts: Amounts): ImportedItems {
  const lines: QuoteLine[] = [];
  const linesWithoutUnits: string[] = [];
  for (const { row, description } of groupItems(rows, beginsItem)) {
    const number = lines.length + 1;
    const fields = beginsItem(row) ? copiedItemFields(row) : null;
    if (!fields) {
      const needs = "needs its quantity and SKU, like “1 × B36_WSx @ $343.00”. Indent the lines of a description.";
      throw refusal(`Item ${number}, “${shown(row)}”, ${needs}`);
    }
    const line = readItem(fields, number, amounts);
    lines.push({ ...line, description: descriptionText(description) });
    if (fields.unit === null) linesWithoutUnits.push(line.sourceItemID);
  }
  return { lines, linesWithoutUnits };
}

function beginsItem(row: string): boolean {
  return !/^[ \t]/.test(row) && !isBlank(row);
}

/** The blank rows at its end only part it from what follows. */
function descriptionText(rows: readonly string[]): string {
  const end = rows.findLastIndex(row => !isBlank(row)) + 1;
  return rows
    .slice(0, end)
    .map(row => row.replace(/^(\t| {1,3})/, ""))
    .join("\n");
}
