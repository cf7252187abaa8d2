import { expect, test } from "vitest";
import { typedRecordDate } from "./recordDate";

// Without a year, the latest day up to today is taken: 12/31 would be tomorrow, so it falls in
// 2025. 2/29 exists in neither 2026 nor 2025, hence null.
test.each([
  ["9/1", "2026-09-01"],
  ["1/5", "2026-01-05"],
  ["12/31", "2025-12-31"],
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
  expect(typedRecordDate(typed, "2026-12-30", "last")).toBe(day);
});

test("a day that is to come is the next", () => {
  // Today itself counts as next.
  const next = ["12/30", "1/5"].map(typed => typedRecordDate(typed, "2026-12-30", "next"));
  expect(next).toEqual(["2026-12-30", "2027-01-05"]);
});
