import { expect, test } from "vitest";
import { parseNumber } from "./typedNumber";

test.each([
  [" 12 ", "12"],
  ["189.50", "189.5"],
  [".5", "0.5"],
  ["1,250", "1250"],
  [" -1,234,567.89 ", "-1234567.89"],
])("%j is read as %s", (typed, value) => expect(parseNumber(typed)?.toString()).toBe(value));

test.each(["2,5", "189,50", "0,125", "1234,567", "1,2345", "1.250,000", "1,", ",250", "$5", "two", ""])(
  "%j is no figure",
  typed => expect(parseNumber(typed)).toBeNull(),
);
