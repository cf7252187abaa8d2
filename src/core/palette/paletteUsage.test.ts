import { expect, test } from "vitest";
import { frecency, PALETTE_USAGE_KEEP, PaletteUsage } from "./paletteUsage";

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const NOW = 1_000 * DAY;

test.each([
  { count: 1, age: -DAY, score: 4 },
  { count: 1, age: HOUR - 1, score: 4 },
  { count: 1, age: HOUR, score: 3 },
  { count: 3, age: DAY, score: 4 },
  { count: 7, age: 7 * DAY, score: 3 },
  { count: 1, age: 30 * DAY, score: 0.25 },
  { count: -2, age: 0, score: 0 },
])("$count picks, the last $age ms ago, score $score", ({ count, age, score }) =>
  expect(frecency({ count, last: NOW - age }, NOW)).toBe(score),
);

test("a new pick is kept among ones that are used more, and the least used goes", () => {
  const uses = Array.from({ length: PALETTE_USAGE_KEEP }, (_, row) => [
    `row ${row}`,
    { count: 2 + ((row + 30) % 60), last: NOW },
  ]);
  const full: PaletteUsage = Object.fromEntries(uses);
  const { "row 30": _, ...others } = full;
  expect(PaletteUsage.record(full, "new", NOW)).toEqual({ ...others, new: { count: 1, last: NOW } });
  expect(PaletteUsage.record(full, "row 30", NOW + 1)).toEqual({ ...others, "row 30": { count: 3, last: NOW + 1 } });
});

test("of a damaged file all that is whole is kept", () => {
  const saved = '{"a":{"count":2,"last":5,"more":1},"b":{"count":1.5,"last":5},"c":{"count":1,"last":1e999},"d":null}';
  expect(PaletteUsage.decode(JSON.parse(saved))).toEqual({ a: { count: 2, last: 5 } });
  expect(PaletteUsage.decode([{ count: 2, last: 5 }])).toEqual({});
});
