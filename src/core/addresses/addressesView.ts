import type { AddressSuggestion } from "./place";

export interface AddressRequests {
  /** Returns addresses that match a partly typed street. Null if the service doesn't support suggestions. */
  addressSuggestions(street: string, session: string): readonly AddressSuggestion[] | null;
  /** Fills in a suggested address. Returns true if its city and ZIP were found. `quoteID` is null in a record's editor. */
  pickStreet(quoteID: string | null, part: AddressPart, picked: AddressSuggestion, session: string): boolean;
}

export type AddressPart = "billing" | "shipping";
