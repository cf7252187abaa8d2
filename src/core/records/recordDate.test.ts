import { expect, test } from "vitest";
import { typedRecordDate } from "./recordDate";

test.each([
  ["9/1", "2026-09-01"],
  ["1/5", "2027-01-05"],
  ["9/1/26", "2026-09-01"],
  ["1/5/2099", "2099-01-05"],
  [" 09-01-2026 ", "2026-09-01"],
  ["090126", "2026-09-01"],
  ["2026-9-1", "2026-09-01"],
  ["2/29", null],
  ["2/29/28", "2028-02-29"],
  ["13/1/2026", null],
  ["9/1/2", null],
  ["", null],
])("on December 30, 2026, %j is the day %s", (typed, day) => {
  expect(typedRecordDate(typed, new Date(2026, 11, 30).getTime())).toBe(day);
});
