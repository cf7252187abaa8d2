import { expect, test } from "vitest";
import { parseNumber, parseQuantity } from "./typedNumber";

test.each([
  [" 12 ", "12"],
  ["0012", "12"],
  ["189.50", "189.5"],
  ["5.", "5"],
  [".5", "0.5"],
  ["1,250", "1250"],
  ["1,234,567.", "1234567"],
  [" -1,234,567.89 ", "-1234567.89"],
  ["$500", "500"],
  ["$ 45", "45"],
  ["-$1,234.56", "-1234.56"],
  ["-$.5", "-0.5"],
  ["−$60.00", "-60"],
])("%j is read as %s", (typed, value) => expect(parseNumber(typed)?.toString()).toBe(value));

test.each([
  ...["2,5", "12,34", "189,50", "0,125", "-$0,125", "00,125", "1234,567", "1,2345", "1.250,000", "1,", ",250"],
  ...["$-5", "+5", "1e5", "5%", "1 234", "5 pcs", "two", ".", "-", "-$", ""],
])("%j is no figure", typed => expect(parseNumber(typed)).toBeNull());

test.each([
  ["5 pcs", "5"],
  ["1,200 Pieces", "1200"],
  ["5\u00a0pcs", "5"],
  ["2.5ea.", "2.5"],
  ["12x", "12"],
  ["3", "3"],
  ["2 dozen", null],
  ["5k", null],
  ["pcs", null],
  ["$5", null],
])("as a quantity, %j is %j", (typed, value) => expect(parseQuantity(typed)?.toString() ?? null).toBe(value));
