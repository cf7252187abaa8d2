import { splitWhitespace, trim } from "../values/text";
import type { PickedPlace } from "./place";
import { streetKey } from "./streetKey";

/** How an address has been edited since it was read from Zoho. */
export interface AddressHistory {
  /** Address as read from Zoho. Null for a new address. */
  readonly loaded: PickedPlace | null;
  /** True if a picked suggestion cleared line 2, and the user hasn't typed there since. */
  readonly unitCleared: boolean;
  readonly line2Typed: boolean;
}

/** Fills in the full address of a picked suggestion. Other fields, such as the name, stay unchanged. */
export function filledAddress<Address extends PickedPlace>(
  address: Address,
  place: PickedPlace,
  history: AddressHistory,
): Address {
  const there = { ...place, address: place.address || address.address };
  return { ...address, ...there, street2: pickedLine2(address.street2, there, history) };
}

export function unitClearedByPick(before: string, after: string, wasCleared: boolean): boolean {
  return isBlank(after) && (!isBlank(before) || wasCleared);
}

/** Line 2 of the address after a suggestion was picked. The old unit number is usually removed if the street changes. */
function pickedLine2(current: string, place: PickedPlace, { loaded, unitCleared, line2Typed }: AddressHistory): string {
  if (place.street2) return place.street2;
  if (!loaded || line2Typed) return current;
  const isOnSameStreet = streetKey(place.address) === streetKey(loaded.address);
  if (!isBlank(current)) return sameLine(current, loaded.street2) && !isOnSameStreet ? "" : current;
  const isSamePlace =
    isOnSameStreet &&
    sameLine(place.city, loaded.city) &&
    sameLine(place.state, loaded.state) &&
    zip5(place.zip) === zip5(loaded.zip);
  return unitCleared && isSamePlace ? loaded.street2 : "";
}

function isBlank(line: string): boolean {
  return trim(line) === "";
}

function sameLine(one: string, other: string): boolean {
  const plain = (line: string) => splitWhitespace(line).join(" ").toLowerCase();
  return plain(one) === plain(other);
}

/** Shortens a ZIP code to five digits for comparison, because one address may have ZIP+4 and the other not. */
function zip5(zip: string): string {
  return splitWhitespace(zip).join("").slice(0, 5);
}
