import { expect, test } from "vitest";
import { formatFeet, formatInches } from "./inches";
import { parseTrimLength } from "./typedLength";

test.each<[number, string[]]>([
  [120, ["120", " 120 IN ", "120.", "10'", "10 foot", "10′ 0″"]],
  [126, [`10' 6"`, "10’6”", "10 ft 6 in", "10ft6", "10 feet\t6 inches", "10.5ft", "10½'"]],
  [6.5, ["6 1/2", "6½", "6.5 inch", "13/2"]],
  [0.5, ["½", ".5"]],
  [9, ["3/4 ft"]],
  [0.333, ["1/3"]],
  [120.875, ["10' ⅞"]],
  [10_000, ["9999.9999"]],
])("reads %d inches", (inches, texts) => expect(texts.map(parseTrimLength)).toEqual(texts.map(() => inches)));

test.each([
  ...["", "abc", "ft", "0", "-5", "1.2.3", ".", "1,200", "1e3", "12\n", "10 cm"],
  ...["10 6", "6 in 10 ft", "9999 in 1", "1 ft 2 ft", "10 ft in"],
  ...["1.5 1/2", "3/0", "0/0", "1/2/3", "1/2 1/2", "10000", "834 ft"],
])("refuses %j", text => expect(parseTrimLength(text)).toBeNull());

test.each([
  [126, "126″", "10′ 6″"],
  [1 / 3, "0.333″", "0′ 0.333″"],
  [268.1, "268.1″", "22′ 4.1″"],
  [119.9996, "120″", "10′ 0″"],
])("writes %d inches so that they can be typed back", (length, inches, feet) => {
  expect([formatInches(length), formatFeet(length)]).toEqual([inches, feet]);
  expect(parseTrimLength(feet)).toBe(parseTrimLength(inches));
});
