import type { AddressSuggestion } from "./place";

export interface AddressRequests {
  /** Null: there never are any. A newer request ends the one before. */
  addressSuggestions(street: string, session: string): readonly AddressSuggestion[] | null;
  /**
   * A suggestion takes the place of a street: in the checks of that quote, or for null in the editor that is open. True once the
   * rest of the address has followed.
   */
  pickStreet(quoteID: string | null, part: AddressPart, picked: AddressSuggestion, session: string): boolean;
}

/** Of a record with two addresses. */
export type AddressPart = "billing" | "shipping";
