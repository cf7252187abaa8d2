import type { Decimal } from "../../values/decimal";
import type { QuoteDiscount } from "../quoteDraft";
import type { QuoteLine } from "../quoteLine";

export interface ImportedHeading {
  readonly customerName: string | null;
  /** As the heading has it, or else as the amounts do. */
  readonly currencyCode: string | null;
  readonly locationName: string | null;
}

export interface ImportedTax {
  readonly taxName: string | null;
  readonly taxPercentage: Decimal | null;
  readonly taxExemptionCode: string | null;
}

export interface ImportedCharges extends ImportedTax {
  readonly shippingCharge: Decimal;
  readonly discount: QuoteDiscount | null;
  /** Only where the text has one. */
  readonly assemblyFee?: Decimal;
}

export interface ImportedItems {
  readonly lines: readonly QuoteLine[];
  /** The IDs of the lines whose form has no place for a unit. Theirs is the catalog's. */
  readonly linesWithoutUnits: readonly string[];
}

/** What a quote's text says. Nothing in it has been looked up in Books or in the catalog yet. */
export interface ImportedQuote extends ImportedHeading, ImportedCharges, ImportedItems {}

export const NO_TAX: ImportedTax = { taxName: null, taxPercentage: null, taxExemptionCode: null };
