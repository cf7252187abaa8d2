import type { AddressSuggestion, PickedPlace } from "./place";

export interface AddressRequests {
  /** Null: there never are any. A newer request ends the one before. */
  addressSuggestions(street: string, session: string): readonly AddressSuggestion[] | null;
  /** Null: it can't be found out. */
  addressPlace(placeID: string, session: string): PickedPlace | null;
}

/** Of a record with two addresses. */
export type AddressPart = "billing" | "shipping";

/** An editor's two intents for a street that is picked, under names of its own. */
export interface PickIntents {
  pick(part: AddressPart, picked: AddressSuggestion): void;
  /** Follows when it is known where that is. */
  fill(part: AddressPart, place: PickedPlace | null, picked: AddressSuggestion): void;
}
