import { SALES_TAX, unresolvedTax } from "../quote/books/booksRecords";
import { LONGEST_IN_QUOTE } from "../quote/pastedText";
import { Draft, type QuoteDraft } from "../quote/quoteDraft";
import { typedAmount, typedPercentage } from "../quote/typedAmount";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { objectValue } from "../values/json";
import { prefixFittingUTF16, trim } from "../values/text";

export const INVALID_FEE = "Enter an assembly fee of zero or more.";
export const INVALID_TAX_RATE = "Enter a tax rate from 0 to 100%.";

/**
 * Details for the quote's picture. None is sent to Zoho. The assembly fee and the tax also appear in the copied text of
 * the quote.
 */
export interface QuoteSheet {
  /** Customer name on the picture. Empty to print the quote's customer. */
  readonly prospectName: string;
  readonly phone: string;
  readonly project: string;
  readonly number: string;
  readonly assemblyFeeText: string;
  /** Tax rate that Books doesn't have. Replaces the quote's tax on the picture and in the copied text. */
  readonly customTax: CustomTax | null;
}

export interface CustomTax {
  readonly name: string;
  readonly percentageText: string;
}

export const SHEET_TEXTS = ["prospectName", "phone", "project", "number", "assemblyFeeText"] as const;
export type SheetText = (typeof SHEET_TEXTS)[number];

/** Name and rate that are filled in when the user adds a tax only for the picture and the copied text. */
export const MA_SALES_TAX: CustomTax = { name: "MA Sales Tax", percentageText: "6.25" };

/** Amounts of a quote as shown to the customer. Null amounts can't be calculated, for example after invalid input. */
export interface SheetTotals {
  readonly subtotal: Decimal | null;
  /** Null if the quote has no discount, or if the amount can't be calculated. */
  readonly discount: Decimal | null;
  readonly discountLabel: string | null;
  readonly tax: SheetTax;
  readonly delivery: Decimal;
  readonly assembly: Decimal | null;
  readonly total: Decimal | null;
  readonly errors: readonly string[];
}

export interface SheetTax {
  readonly label: string;
  /** True if the picture has a row for the tax. */
  readonly shown: boolean;
  readonly amount: Decimal | null;
}

export function emptySheet(values: Partial<QuoteSheet> = {}): QuoteSheet {
  return { prospectName: "", phone: "", project: "", number: "", assemblyFeeText: "", customTax: null, ...values };
}

/** Reads stored fields. Missing or invalid fields are empty, and long texts are cut. */
export function decodeSheet(value: unknown): QuoteSheet {
  const stored = objectValue(value) ?? {};
  const text = (field: unknown) => (typeof field === "string" ? prefixFittingUTF16(field, LONGEST_IN_QUOTE) : "");
  const { name, percentageText } = objectValue(stored.customTax) ?? {};
  return {
    prospectName: text(stored.prospectName),
    phone: text(stored.phone),
    project: text(stored.project),
    number: text(stored.number),
    assemblyFeeText: text(stored.assemblyFeeText),
    customTax:
      typeof name === "string" && typeof percentageText === "string"
        ? { name: text(name), percentageText: text(percentageText) }
        : null,
  };
}

/** Parses an assembly fee. Returns zero for an empty text, and null for an invalid one. */
export function feeAmount(typed: string): Decimal | null {
  const fee = typedAmount(typed);
  return fee && Format.roundedAmount(fee);
}

export function percentage(typed: string): Decimal | null {
  return trim(typed) === "" ? null : typedPercentage(typed);
}

/**
 * Replaces the tax from Books with the tax that the user typed for the quote picture and the copied text, if there is
 * one.
 */
export function withSheetTax(draft: QuoteDraft, { customTax }: QuoteSheet): QuoteDraft {
  if (!customTax) return draft;
  const { name, percentageText } = customTax;
  return Draft.setTax(draft, unresolvedTax(trim(name) || SALES_TAX, percentage(percentageText)));
}

export function sheetTotals(draft: QuoteDraft, sheet: QuoteSheet): SheetTotals {
  const { customTax, assemblyFeeText } = sheet;
  const { discount } = draft;
  const [subtotal, taxed] = [Draft.subtotal(draft), Draft.discountedSubtotal(draft)];
  const tax = taxRow(withSheetTax(draft, sheet));
  const delivery = Format.roundedAmount(draft.shippingCharge);
  const assembly = feeAmount(assemblyFeeText);
  const parts = [taxed, tax.amount, delivery, assembly];
  return {
    subtotal,
    discount: discount && Draft.discountAmount(draft),
    discountLabel: discount && withRate("Discount", discount.kind === "percentage" ? discount.value : null),
    tax,
    delivery,
    assembly,
    total: parts.every(part => part !== null) ? Format.roundedAmount(Decimal.sum(parts)) : null,
    errors: [
      ...(subtotal && !taxed ? ["The discount is larger than the item subtotal."] : []),
      ...(customTax && !percentage(customTax.percentageText) ? [INVALID_TAX_RATE] : []),
      ...(assembly ? [] : [INVALID_FEE]),
    ],
  };
}

/** Reason why the total in Books would differ from the total on the screen. Null if both are equal. */
export function booksBlocker({ customTax, assemblyFeeText }: QuoteSheet): string | null {
  if (customTax) {
    return "Picture-only tax rates are not sent to Zoho. Choose a Zoho Books tax, exemption, or No tax first.";
  }
  const fee = feeAmount(assemblyFeeText);
  if (!fee) return INVALID_FEE;
  return fee.isZero()
    ? null
    : "Books drafts have no assembly fee. Clear the fee, or use Assembled to switch cabinets to their assembled SKUs.";
}

/** "MA Sales Tax (6.25%)" */
export function withRate(name: string, rate: Decimal | null): string {
  return rate ? `${name} (${Format.quantity(rate)}%)` : name;
}

function taxRow(draft: QuoteDraft): SheetTax {
  const { tax, taxExemption } = draft;
  const amount = Draft.estimatedTax(draft);
  if (tax) return { label: withRate(tax.name, tax.percentage), shown: true, amount };
  if (!taxExemption) return { label: "No sales tax", shown: false, amount };
  return { label: taxExemption.code ? `Tax exempt (${taxExemption.code})` : "Tax exempt", shown: true, amount };
}
