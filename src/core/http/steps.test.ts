import { expect, test } from "vitest";
import { atOnce, Prepared, sortedInSteps } from "./steps";

const COUNT = 5_003;
const places = Array.from({ length: COUNT }, (_, place) => place);

test.each([
  { what: "in no order", keys: places.map(place => (place * 7_919) % 1_009), mostComparisons: 15 * COUNT },
  { what: "in reverse", keys: places.toReversed(), mostComparisons: 15 * COUNT },
  { what: "in order", keys: places, mostComparisons: COUNT },
])("values $what are sorted as by one stable sort, a few at a time", ({ keys, mostComparisons }) => {
  const values = keys.map((key, place) => ({ key, place }));
  const steps: number[] = [];
  let comparisons = 0;
  const sorting = sortedInSteps(values, (left, right) => {
    comparisons += 1;
    return left.key - right.key;
  });
  for (let next = sorting.next(); ; next = sorting.next()) {
    steps.push(comparisons);
    comparisons = 0;
    if (!next.done) continue;
    expect(next.value).toEqual(values.toSorted((left, right) => left.key - right.key));
    break;
  }
  expect(Math.max(...steps)).toBeLessThan(2_500);
  expect(steps.reduce((sum, count) => sum + count)).toBeLessThan(mostComparisons);
});

test("prepared work goes on where it was left, and is done once", () => {
  const done: number[] = [];
  const prepared = new Prepared(
    (function* () {
      for (const step of [1, 2, 3]) yield void done.push(step);
      return done;
    })(),
  );
  const ahead = prepared.preparing();
  ahead.next();
  expect(done).toEqual([1]);
  expect(prepared.result).toEqual([1, 2, 3]);
  expect(atOnce(ahead)).toBe(prepared.result);
});
