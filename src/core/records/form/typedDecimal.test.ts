/*
 * Checks `typedDecimal` against a table of typed texts, where null marks those it must refuse
 * instead of guessing, such as "12,34" or "1e5".
 */
import { expect, test } from "vitest";
import { typedDecimal } from "./typedDecimal";

test.each([
  ["-$1,234.56", "-1234.56"],
  ["1,234,567.", "1234567"],
  [".5", "0.5"],
  ["-$.5", "-0.5"],
  [" 0012 ", "12"],
  ["12,34", null],
  ["1234,567", null],
  ["$-5", null],
  ["+5", null],
  ["1e5", null],
  ["5%", null],
  ["1 234", null],
  [".", null],
  ["-$", null],
  ["", null],
])("typedDecimal reads %j as %j", (typed, value) => expect(typedDecimal(typed)?.toString() ?? null).toBe(value));
