import type { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import type { Deduction } from "./deductible";

/** What one payment link charges and deducts for several quotes. */
export interface PackageTerms {
  readonly quotes: readonly QuoteCharge[];
  readonly deductions: readonly Deduction[];
}

export interface QuoteCharge {
  readonly estimateID: string;
  /** Number of the quote, such as "QT-501". May be empty. */
  readonly number: string;
  /** Amount that the customer pays for the quote now, after deductions. */
  readonly charge: Decimal;
}

export function quoteNumber({ number, estimateID }: { readonly number: string; readonly estimateID: string }): string {
  return number || `ID ${estimateID}`;
}

/**
 * True if `one` and `other` have the same charges for the same quotes in the same order, and the same deductions in any
 * order.
 */
export function areSameTerms(one: PackageTerms, other: PackageTerms): boolean {
  return deepEqual(comparable(one), comparable(other));
}

function comparable({ quotes, deductions }: PackageTerms) {
  return {
    quotes: quotes.map(({ estimateID, charge }) => [estimateID, charge]),
    deductions: deductions.map(({ id, estimateID, amount }) => `${id} ${estimateID} ${amount}`).sort(),
  };
}
