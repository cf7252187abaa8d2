/*
 * Checks that stepping through a list of options wraps around at both ends, and where it starts if
 * the current option isn't listed.
 */
import { expect, test } from "vitest";
import { FilterCycle } from "./filterCycle";

// From "b", −5 gives index (1 − 5) % 3 = −1, which `at` counts from the end.
test.each([
  { current: "a", offset: 1, next: "b" },
  { current: "c", offset: 1, next: "a" },
  { current: "a", offset: -1, next: "c" },
  { current: "b", offset: -5, next: "c" },
  { current: "x", offset: 1, next: "a" },
  { current: "x", offset: -1, next: "c" },
])("from $current by $offset is $next", ({ current, offset, next }) =>
  expect(FilterCycle.step(["a", "b", "c"], current, offset)).toBe(next),
);

test("without options there is none", () => expect(FilterCycle.step([], "a", 1)).toBeNull());
