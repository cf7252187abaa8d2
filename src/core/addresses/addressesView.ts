import type { AddressSuggestion } from "./place";

export interface AddressRequests {
  /**
   * Returns addresses that match a partly typed street, or null if the service doesn't support suggestions. A newer
   * request cancels the previous one.
   */
  addressSuggestions(street: string, session: string): readonly AddressSuggestion[] | null;
  /**
   * Puts a suggested street into an address. Returns true if city and ZIP were filled in. `quoteID` is null in a
   * record's editor. Otherwise it is the quote whose address the user corrects before creating a sales order.
   */
  pickStreet(quoteID: string | null, part: AddressPart, picked: AddressSuggestion, session: string): boolean;
}

export type AddressPart = "billing" | "shipping";
