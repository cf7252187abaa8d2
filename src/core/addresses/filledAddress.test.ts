import { expect, test } from "vitest";
import { type AddressHistory, filledAddress, unitClearedByPick } from "./filledAddress";
import type { PickedPlace } from "./place";
import { streetKey } from "./streetKey";

const SUITE_4 = { address: "482 Maple Street", street2: "Suite 4", city: "Columbus", state: "OH", zip: "43215" };
const LOADED: PickedPlace = { ...SUITE_4, country: "USA" };
const MILL_ROAD: PickedPlace = { ...LOADED, address: "9 Mill Road", street2: "", zip: "43017-1200" };
/**
 * The same place as `LOADED` despite its case, abbreviation, spaces and ZIP+4, so a match here
 * proves that the comparison ignores them.
 */
const HOME: PickedPlace = { ...LOADED, address: "482 MAPLE ST.", street2: "", city: " columbus ", zip: "43215-0001" };

test.each<
  [what: string, line2: string, place: PickedPlace, history: Partial<AddressHistory>, after: string, cleared: boolean]
>([
  ["a unit doesn't move to another street", "suite  4", MILL_ROAD, {}, "", true],
  ["it comes back with its own", "", HOME, { unitCleared: true }, "Suite 4", false],
  ["but not when a person emptied line 2", "", HOME, {}, "", false],
  ["nor in another town", "", { ...HOME, city: "Dublin" }, { unitCleared: true }, "", true],
  ["it stays on its own street", "Suite 4", HOME, {}, "Suite 4", false],
  ["one that was typed stays anywhere", "Suite 4", MILL_ROAD, { line2Typed: true }, "Suite 4", false],
  ["so does one that isn't the record's", "Rear", MILL_ROAD, {}, "Rear", false],
  ["and one of a new address", "Suite 4", MILL_ROAD, { loaded: null }, "Suite 4", false],
  ["the place's own always counts", "Rear", { ...MILL_ROAD, street2: "Unit B" }, { line2Typed: true }, "Unit B", false],
])("line 2: %s", (_, street2, place, history, after, cleared) => {
  const before = { attention: "Ann", ...LOADED, street2 };
  const filled = filledAddress(before, place, { loaded: LOADED, unitCleared: false, line2Typed: false, ...history });
  // `attention` isn't part of a place, so it must survive the pick.
  expect(filled).toEqual({ attention: "Ann", ...place, street2: after });
  expect(unitClearedByPick(street2, after, history.unitCleared ?? false)).toBe(cleared);
});

// Just the street falls back to the earlier value. The empty state replaces "OH".
test("a place without a street keeps the one that was picked", () => {
  const place = { ...MILL_ROAD, address: "", state: "" };
  const history = { loaded: LOADED, unitCleared: false, line2Typed: false };
  expect(filledAddress(LOADED, place, history)).toMatchObject({ address: LOADED.address, state: "" });
});

// In the last row, the "W" of "Weston" must not be joined to "S." as if it were "SW".
test.each([
  ["12 N. E. Elm Street", "12 northeast elm st"],
  ["12 N.E Elm Ave.", "12 NE ELM AVENUE"],
  ["7 O'Brien Parkway, #3", "7 OBrien Pkwy 3"],
  ["1 S. Weston Road", "1 south weston rd"],
])("%s is the same street as %s", (one, other) => expect(streetKey(one)).toBe(streetKey(other)));

test.each([
  ["12 Elm Street", "12 Elm Court"],
  ["12 N Elm St", "12 S Elm St"],
])("%s isn't %s", (one, other) => expect(streetKey(one)).not.toBe(streetKey(other)));
