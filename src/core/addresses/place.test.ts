/*
 * Checks how typed streets are cleaned up and how the service's responses are read. One bad
 * suggestion is skipped, while a malformed list or address gives null as a whole.
 */
import { expect, test } from "vitest";
import { addressInput, addressSuggestions, placeAddress } from "./place";

// " 48 " has two characters once trimmed, one too few. Tabs and line breaks count as spaces, but
// other control characters reject the text.
test.each([
  ["  482 \t Maple\nStreet ", "482 Maple Street"],
  [" 48 ", null],
  ["x".repeat(201), null],
  ["482\0Maple", null],
  ["482\fMaple", null],
])("the street %j is asked for as %j", (street, input) => expect(addressInput(street)).toBe(input));

/**
 * These IDs have exactly 10 characters, the shortest length allowed, so "place-000" below is one
 * too short.
 */
const row = (number: number, changes = {}) => ({ placeId: `place-000${number}`, main: `${number} Elm`, ...changes });

test("the first five suggestions that can be used are kept, each once", () => {
  const unusable = [{ placeId: "place-000" }, { main: " " }, { main: "1\nElm" }, { secondary: {} }];
  // The unusable rows come first and mostly share the ID of the good row 1, which must still be
  // kept.
  const rows = [...unusable.map(changes => row(1, changes)), ...[1, 2, 2, 3, 4, 5, 6].map(number => row(number))];
  const read = addressSuggestions({ suggestions: rows });
  expect(read?.map(({ main }) => main)).toEqual(["1 Elm", "2 Elm", "3 Elm", "4 Elm", "5 Elm"]);
  expect(addressSuggestions({ suggestions: [row(1), null] })).toBeNull();
  expect(addressSuggestions({})).toBeNull();
});

test("a place is read whole or not at all", () => {
  const empty = { address: "", street2: "", city: "", state: "", zip: "", country: "" };
  expect(placeAddress({ address: { city: " Columbus ", zip: 43215 } })).toEqual({
    ...empty,
    city: "Columbus",
    zip: "43215",
  });
  for (const address of [null, {}, { city: "Columbus\nOH" }, { city: "x".repeat(501) }, { city: ["Columbus"] }]) {
    expect(placeAddress({ address })).toBeNull();
  }
});
