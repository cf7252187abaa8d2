/*
 * Splits the pasted rows of a copied quote into heading, items and totals, and reads them into one
 * imported quote. The heading ends at the first blank row. The totals are found from the end,
 * because descriptions between them may contain blank rows too. Totals are read before items, and
 * both share one amount reader that remembers the quote's currency. Rows that fit nowhere are
 * refused with a message that quotes them or says what to change, rather than skipped.
 */
import { Decimal } from "../../values/decimal";
import { trimSpaces } from "../../values/text";
import type { QuoteLine } from "../quoteLine";
import { NO_ITEMS, NOT_PROVIDED } from "../textPieces";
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
import { refusal, shortened } from "./refusals";
import { customerNamed, isBlank, plainSpaces, rowValue, withoutLeadingBlanks } from "./rows";
import { checkSum, readAssembly, readDiscount, readShipping, readTax } from "./totalRows";

/**
 * "Price list" is accepted as a heading row, but its value isn't kept.
 */
const HEADING_LABELS = ["Customer", "Currency", "Location", "Price list"];
/**
 * The lookaheads keep the punctuation out of the match, so `readTotals` gets the bare label: "Tax
 * (8%): $5.00" gives "Tax".
 */
const TOTAL_ROW = /^(?:(?:Subtotal|Discount|Shipping|Assembly|Total|Estimated total)(?=: )|Tax(?=: | \())/;
const LAST_ROW = /^(Total|Estimated total): /;
const NO_TOTALS = "The quote is missing its totals, such as its Total line.";
const TEXT_BELOW = "There is more text below the quote's Total line. Remove that first.";
const NOT_AN_ITEM = "needs its quantity and SKU, like “1 × B36_WSx @ $343.00”. Indent the lines of a description.";
const OUT_OF_PLACE = "doesn't go with the rest of the quote. Check whether one line has become two.";

/** Reads a quote that was copied with "Copy text" or "Copy simple". `pasted` contains the rows after the title. */
export function readCopiedForm(titleCustomer: string | null, pasted: readonly string[]): ImportedQuote {
  const rows = withoutDoubledBreaks(pasted).map(withPlainSpaces);
  const firstBlank = rows.findIndex(isBlank);
  // Without a blank row everything counts as heading and the body is empty, which `startOfTotals`
  // refuses.
  const headingEnd = firstBlank < 0 ? rows.length : firstBlank;
  const heading = readHeading(titleCustomer, rows.slice(0, headingEnd));
  const body = rows.slice(headingEnd);
  const totalsStart = startOfTotals(body);
  // If the heading names no currency, the first amount with one sets it. After "$378.00", an
  // amount in EUR is refused.
  const amounts = new CopiedAmounts(heading.currencyCode);
  const totals = body.slice(totalsStart);
  const charges = readTotals(totals, amounts);
  const items = readItems(itemSection(body.slice(0, totalsStart)), amounts, totals.some(isSubtotal));
  // `currencyCode` must come after the spread heading and be read last, since the amounts may have
  // set it.
  return { ...heading, ...charges, ...items, currencyCode: amounts.currencyCode };
}

/** Removes the extra blank rows that some mail programs add by doubling each line break. */
function withoutDoubledBreaks(rows: readonly string[]): readonly string[] {
  // The title is already gone, so in a doubled text the added blanks stand at places 0, 2, 4. The
  // rows "", "Customer: A", "", "", "", "Items:" become "Customer: A", "", "Items:".
  const own = rows.filter((_, place) => place % 2 === 1);
  // A blank row must remain among the kept ones, because a quote needs blank rows between its
  // sections.
  const isDoubled = own.some(isBlank) && rows.every((row, place) => place % 2 === 1 || isBlank(row));
  return isDoubled ? own : rows;
}

/** True for a subtotal with an amount, which exists only if every item has a price. */
function isSubtotal(row: string): boolean {
  const value = rowValue(row, "Subtotal");
  return value !== null && value !== NOT_PROVIDED;
}

/**
 * Replaces no-break spaces with plain ones. In an indented row, which belongs to a description, only the indentation is
 * changed.
 */
function withPlainSpaces(row: string): string {
  // A row without indentation falls back to the whole row, so its no-break spaces are replaced
  // throughout.
  const [indentation] = /^[ \t\u00a0]+/.exec(row) ?? [row];
  return plainSpaces(indentation) + row.slice(indentation.length);
}

function readHeading(titleCustomer: string | null, rows: readonly string[]): ImportedHeading {
  const stray = rows.find(row => HEADING_LABELS.every(label => rowValue(row, label) === null));
  if (stray !== undefined) {
    const line = `Line ${rows.indexOf(stray) + 2}, “${shortened(stray)}”`;
    throw refusal(`${line}, isn't part of a quote's heading. Leave a blank line before the items.`);
  }
  // If a label is repeated, its last row counts.
  const last = (label: string) => rows.map(row => rowValue(row, label)).findLast(value => value !== null) ?? null;
  const customer = last("Customer");
  return {
    customerName: customer === null ? titleCustomer : customerNamed(customer),
    currencyCode: last("Currency"),
    locationName: last("Location"),
  };
}

function startOfTotals(body: readonly string[]): number {
  // Finds the last row that isn't a total and starts after it. If that is the final row, or the
  // body is empty, `start` equals the length and there are no totals.
  const start = body.findLastIndex(row => !TOTAL_ROW.test(row)) + 1;
  if (start === body.length) throw refusal(body.some(row => LAST_ROW.test(row)) ? TEXT_BELOW : NO_TOTALS);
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
    // "Total" and "Estimated total" share a kind, so a quote with both is refused as having two.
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

/** Rows from the first item on. Empty for a quote without items. */
function itemSection(between: readonly string[]): readonly string[] {
  const titled = withoutLeadingBlanks(between);
  const rows = trimSpaces(titled[0] ?? "") === "Items:" ? withoutLeadingBlanks(titled.slice(1)) : titled;
  // The text for an empty quote counts as such only if nothing but blank rows follows. Otherwise
  // it is read as an item.
  return trimSpaces(rows[0] ?? "") === NO_ITEMS && rows.slice(1).every(isBlank) ? [] : rows;
}

/** Reads the items of a copied quote. Rejects an item that may be a piece of a broken row. */
function readItems(rows: readonly string[], amounts: Amounts, allHavePrices: boolean): ImportedItems {
  const lines: QuoteLine[] = [];
  const linesWithoutUnits: string[] = [];
  for (const { row, description } of groupItems(rows, beginsItem)) {
    const number = lines.length + 1;
    // `groupItems` starts an item with the first row whatever it is, so an indented first row
    // arrives here and is refused.
    const fields = beginsItem(row) ? copiedItemFields(row) : null;
    const refused = (why: string) => refusal(`Item ${number}, “${shortened(row)}”, ${why}`);
    if (!fields) throw refused(NOT_AN_ITEM);
    const line = readItem(fields, number, amounts);
    const isSimple = fields.unit === null;
    // The first item settles whether the rows have units. A later item of the other form probably
    // came from a broken row.
    const isOtherForm = lines.length > 0 && isSimple !== linesWithoutUnits.length > 0;
    // A subtotal with an amount means that no item lacks a price, so one without a rate is
    // refused.
    if (isOtherForm || (allHavePrices && line.rate === null)) throw refused(OUT_OF_PLACE);
    lines.push({ ...line, description: descriptionText(description) });
    if (isSimple) linesWithoutUnits.push(line.sourceItemID);
  }
  return { lines, linesWithoutUnits };
}

function beginsItem(row: string): boolean {
  // Indented and blank rows go to the description of the item above.
  return !/^[ \t]/.test(row) && !isBlank(row);
}

/** Removes the indentation of a description, and the blank rows at its end, which only separate it from the next item. */
function descriptionText(rows: readonly string[]): string {
  // Without a row that has text, `findLastIndex` returns -1, `end` is 0 and the description is
  // empty.
  const end = rows.findLastIndex(row => !isBlank(row)) + 1;
  // Removes one tab or up to three spaces, so deeper indentation survives: five spaces leave two.
  return rows
    .slice(0, end)
    .map(row => row.replace(/^(\t| {1,3})/, ""))
    .join("\n");
}
