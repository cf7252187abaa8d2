import { splitWhitespace, trim } from "../values/text";
import type { PickedPlace } from "./place";
import { streetKey } from "./streetKey";

/** What has become of an address since its record was read. */
export interface AddressHistory {
  /** The address as it was read. Null for one that is new. */
  readonly loaded: PickedPlace | null;
  /** A pick emptied line 2, and nobody has typed in it since. */
  readonly unitCleared: boolean;
  readonly line2Typed: boolean;
}

/** The address with the place in it whose street it has. What else it has, such as a name, stays. */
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

/** A unit that was read doesn't move to another street, and comes back with its own. One that was typed stays. */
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

/** The service may know four digits more. */
function zip5(zip: string): string {
  return splitWhitespace(zip).join("").slice(0, 5);
}
