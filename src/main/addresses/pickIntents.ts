/*
 * Turns a window's two intents about a suggested street into calls of `picks`: `begin` with the
 * chosen suggestion, then `fill` with the address of its place. Both do nothing unless the part is
 * billing or shipping and the suggestion has a valid place ID and a street of at most 500
 * characters.
 */
import type { AddressPicks } from "../../app/addresses/addressPicks";
import type { PickIntents } from "../../core/addresses/addressesView";
import { type AddressSuggestion, isPlaceID, placeAddress } from "../../core/addresses/place";
import type { IntentTable } from "../../core/bridge/intents";
import { isOneOf } from "../../core/values/equal";
import { isObject } from "../../core/values/json";

const PARTS = ["billing", "shipping"] as const;
const LONGEST_STREET = 500;

export function pickIntents(picks: AddressPicks): IntentTable<PickIntents> {
  return {
    pick: (part, picked) => {
      if (isOneOf(PARTS, part) && isSuggestion(picked)) picks.begin(part, picked);
    },
    fill: (part, place, picked) => {
      // `picks` gets what `placeAddress` makes of the place, not the value that the window sent.
      if (isOneOf(PARTS, part) && isSuggestion(picked)) picks.fill(part, placeAddress({ address: place }), picked);
    },
  };
}

function isSuggestion(value: unknown): value is Pick<AddressSuggestion, "placeID" | "main"> {
  if (!isObject(value)) return false;
  const { placeID, main } = value;
  return typeof placeID === "string" && isPlaceID(placeID) && typeof main === "string" && main.length <= LONGEST_STREET;
}
