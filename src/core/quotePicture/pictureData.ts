/*
 * Turns a quote draft, the texts typed on its sheet and the company's details into the strings
 * that a quote picture prints. One call of sheetTotals supplies both the rows above the total and
 * the total itself, so they come from the same calculation. Amounts that can't be calculated stay
 * null until they are formatted, and then appear as a dash. The time is an argument, so the date
 * doesn't depend on when the code runs.
 */
import type { QuoteDraft } from "../quote/quoteDraft";
import { lineTotal, type QuoteLine } from "../quote/quoteLine";
import type { Decimal } from "../values/decimal";
import { Format, numberLocale } from "../values/format";
import { trim } from "../values/text";
import type { PictureCompany, SalesRep } from "./picture";
import { type QuoteSheet, type SheetTotals, sheetTotals } from "./quoteSheet";

/** Texts printed on a quote picture, already formatted. */
export interface PictureData {
  readonly company: PictureCompany;
  readonly number: string;
  readonly date: string;
  readonly customer: string;
  readonly phone: string;
  readonly project: string;
  /**
   * Null leaves the sales rep's rows out of the header.
   */
  readonly rep: SalesRep | null;
  readonly lines: readonly PictureLine[];
  /** Rows above the total, such as discount and tax. */
  readonly totals: readonly PictureRow[];
  readonly total: PictureRow;
  /**
   * Trimmed, so that a note of blanks is empty and takes no room below the totals.
   */
  readonly note: string;
}

export interface PictureLine {
  readonly index: string;
  readonly title: string;
  readonly detail: string;
  readonly description: string;
  readonly quantity: string;
  readonly unit: string;
  readonly rate: string;
  readonly amount: string;
  /** Used only to find the product photo. The printed SKU is in `title` or `detail`. */
  readonly sku: string;
}

/**
 * The label can be empty: in the header, the rep's further contact rows have none.
 */
export interface PictureRow {
  readonly label: string;
  readonly value: string;
}

/**
 * A typed name wins over the name of the quote's customer. Phone and project have no such fallback
 * and stay empty if nothing was typed.
 */
export function pictureData(
  draft: QuoteDraft,
  sheet: QuoteSheet,
  company: PictureCompany,
  currencyCode: string,
  time: number,
  rep: SalesRep | null = null,
): PictureData {
  const totals = sheetTotals(draft, sheet);
  return {
    company,
    number: trim(sheet.number),
    date: quoteDate(time),
    customer: trim(sheet.prospectName) || (draft.customer?.name ?? ""),
    phone: trim(sheet.phone),
    project: trim(sheet.project),
    rep,
    lines: draft.lines.map(pictureLine),
    totals: totalsRows(totals),
    total: { label: "Total", value: Format.price(totals.total, currencyCode) },
    note: trim(company.note),
  };
}

/**
 * The printed index starts at 1. A line without a name takes its SKU as title, and the detail
 * repeats the SKU unless it equals the name. A null rate skips the rounding and is printed as a
 * dash.
 */
function pictureLine(line: QuoteLine, place: number): PictureLine {
  const { name, sku, description, quantity, unit, rate } = line;
  return {
    index: String(place + 1),
    title: name || sku,
    detail: sku && sku !== name ? `SKU: ${sku}` : "",
    description,
    quantity: Format.quantity(quantity),
    unit,
    rate: amount(rate && Format.roundedAmount(rate)),
    amount: amount(lineTotal(line)),
    sku,
  };
}

/**
 * The tax row depends on its own flag instead of its amount, so a tax that can't be calculated yet
 * still appears, with a dash.
 */
function totalsRows({ subtotal, discount, discountLabel, tax, delivery, assembly }: SheetTotals): PictureRow[] {
  return [
    { label: "Sub Total", value: amount(subtotal) },
    ...rowUnlessZero(discountLabel ?? "Discount", discount, "(-) "),
    ...(tax.shown ? [{ label: tax.label, value: amount(tax.amount) }] : []),
    ...rowUnlessZero("Delivery", delivery),
    ...rowUnlessZero("Assembly", assembly),
  ];
}

/**
 * Null gives no row, just like zero. An unknown discount therefore shows only through the total.
 */
function rowUnlessZero(label: string, value: Decimal | null, sign = ""): PictureRow[] {
  return value && !value.isZero() ? [{ label, value: sign + amount(value) }] : [];
}

/** Formats an amount without currency, because only the total shows the currency. */
function amount(value: Decimal | null): string {
  return Format.price(value, "");
}

/** "Mar 07, 2026" */
function quoteDate(time: number): string {
  // No time zone is given, so the day is that of the device's local time.
  return new Date(time).toLocaleDateString(numberLocale, { month: "short", day: "2-digit", year: "numeric" });
}
