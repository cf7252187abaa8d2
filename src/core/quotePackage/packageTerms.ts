import type { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import type { Deduction } from "./deductible";

/** Charges and deductions that one payment link has for several quotes. */
export interface PackageTerms {
  readonly quotes: readonly QuoteCharge[];
  readonly deductions: readonly Deduction[];
}

export interface QuoteCharge {
  readonly estimateID: string;
  /** May be empty. */
  readonly number: string;
  /** Amount that the customer pays for the quote now, after deductions. */
  readonly charge: Decimal;
}

export function quoteNumber({ number, estimateID }: { readonly number: string; readonly estimateID: string }): string {
  return number || `ID ${estimateID}`;
}

/** The order of the quotes matters, the order of the deductions doesn't. */
export function areSameTerms(one: PackageTerms, other: PackageTerms): boolean {
  return deepEqual(comparable(one), comparable(other));
}

function comparable({ quotes, deductions }: PackageTerms) {
  return {
    quotes: quotes.map(({ estimateID, charge }) => [estimateID, charge]),
    deductions: deductions.map(({ id, estimateID, amount }) => `${id} ${estimateID} ${amount}`).sort(),
  };
}
