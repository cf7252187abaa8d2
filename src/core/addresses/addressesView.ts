import type { AddressSuggestion } from "./place";

export interface AddressRequests {
  /** Null if the service offers no suggestions at all. A newer request cancels the previous one. */
  addressSuggestions(street: string, session: string): readonly AddressSuggestion[] | null;
  /**
   * Puts a suggested street into an address. `quoteID` is a quote shown in the sales order checks, or null for the open
   * editor. Returns true if city and ZIP were filled in.
   */
  pickStreet(quoteID: string | null, part: AddressPart, picked: AddressSuggestion, session: string): boolean;
}

export type AddressPart = "billing" | "shipping";
