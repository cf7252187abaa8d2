import type { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import type { Deduction } from "./deductible";

/** What one payment link asks for several quotes, in their order. */
export interface PackageTerms {
  readonly quotes: readonly QuoteCharge[];
  readonly deductions: readonly Deduction[];
}

export interface QuoteCharge {
  readonly estimateID: string;
  /** May be empty. */
  readonly number: string;
  /** What the customer pays for the quote now, with its deductions taken off. */
  readonly charge: Decimal;
}

export function quoteNumber({ number, estimateID }: { readonly number: string; readonly estimateID: string }): string {
  return number || `ID ${estimateID}`;
}

/** The order of the deductions doesn't matter, that of the quotes does. */
export function areSameTerms(one: PackageTerms, other: PackageTerms): boolean {
  return deepEqual(comparable(one), comparable(other));
}

function comparable({ quotes, deductions }: PackageTerms) {
  return {
    quotes: quotes.map(({ estimateID, charge }) => [estimateID, charge]),
    deductions: deductions.map(({ id, estimateID, amount }) => `${id} ${estimateID} ${amount}`).sort(),
  };
}
