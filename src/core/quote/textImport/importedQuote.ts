import type { Decimal } from "../../values/decimal";
import type { QuoteDiscount } from "../quoteDraft";
import type { QuoteLine } from "../quoteLine";

export interface ImportedHeading {
  readonly customerName: string | null;
  /** Currency named in the heading, or else in the amounts. Null if neither names one. */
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
  readonly assemblyFee?: Decimal;
}

export interface ImportedItems {
  readonly lines: readonly QuoteLine[];
  /** IDs of lines from "Copy simple", whose text has no units. The catalog's units are used instead. */
  readonly linesWithoutUnits: readonly string[];
}

/** Content of an imported text. Customer, tax and items aren't matched with Books or the catalog yet. */
export interface ImportedQuote extends ImportedHeading, ImportedCharges, ImportedItems {}

export const NO_TAX: ImportedTax = { taxName: null, taxPercentage: null, taxExemptionCode: null };
