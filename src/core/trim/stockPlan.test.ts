/*
 * Checks the cuts, boards and purchase quantity of `planTrimStock`, first with small
 * hand-calculated cases, then at the limits of rounding and size. Random groups of pieces are also
 * packed by `boardsOneByOne`, a slow and simple version of the same method, and both must need
 * equally many boards.
 */
import { expect, test } from "vitest";
import { Chance } from "../../testing/badDay/chance";
import type { Pieces } from "./inches";
import { planTrimStock } from "./stockPlan";

const one = (length: number): Pieces => ({ length, count: 1 });

// `boards` counts the sticks that the cuts fill, and `quantity` also covers 10 percent waste. For
// 180 inches the cuts need 2 sticks, but 198 inches with waste need 3.
test.each<[what: string, lengths: number[], cuts: number[], boards: number, quantity: number]>([
  ["nothing", [], [], 0, 0],
  ["less than a stick with its waste", [84], [84], 1, 1],
  ["a stick and a rest", [120], [96, 24], 2, 2],
  ["waste that takes a stick more than the cuts", [180], [96, 84], 2, 3],
  ["cuts that take more sticks than the waste", [50, 50, 50], [50, 50, 50], 3, 3],
  ["several whole sticks", [200], [96, 96, 8], 3, 3],
  ["whole sticks without a rest", [192], [96, 96], 2, 3],
  ["a thousandth too much for a stick", [96.001], [96.001], 1, 2],
  ["two cuts that leave room for the saw", [48, 47.875], [48, 47.875], 1, 2],
  ["two cuts that leave none", [0.1, 95.9], [95.9, 0.1], 2, 2],
])("plans %s", (_, lengths, cuts, boards, quantity) => {
  const plan = planTrimStock(lengths.map(one));
  expect({ ...plan, cuts: listed(plan.cuts) }).toMatchObject({ cuts, boards, quantity });
});

// With waste, 2880 inches become 3168, exactly 33 sticks of 96. A rounding error upward would buy
// a 34th, which is right only once the length really grows.
test.each([
  [240 * 12, 33],
  [240 * 12 + 0.001, 34],
  [480 * 12, 66],
])("buys no stick more when the waste just fills the last one: %d″ takes %i", (length, quantity) => {
  expect(planTrimStock([one(length)]).quantity).toBe(quantity);
});

test("packs equal pieces together as it would one by one", () => {
  const chance = new Chance(7);
  const upTo = (most: number) => 1 + chance.below(most);
  for (let round = 0; round < 500; round += 1) {
    // Eighths of an inch are exact both as floating-point numbers and in thousandths, so rounding
    // can't make the two calculations differ.
    const lengths = Array.from({ length: upTo(7) }, () => ({ length: upTo(96 * 8) / 8, count: upTo(12) }));
    expect(planTrimStock(lengths).boards, JSON.stringify(lengths)).toBe(boardsOneByOne(listed(lengths)));
  }
});

test("plans more pieces than could be listed", () => {
  const count = 3_000_000_000;
  // Three long pieces fit on a stick, with room for one short piece.
  const plan = planTrimStock([
    { length: 4, count: count / 3 },
    { length: 30.5, count },
  ]);
  // Three pieces of 30.5, one of 4 and the three saw cuts between them take 95.875 inches, so the
  // short pieces need no sticks of their own.
  expect(plan.boards).toBe(count / 3);
});

function listed(pieces: readonly Pieces[]): number[] {
  return pieces.flatMap(({ length, count }) => Array.from({ length: count }, () => length));
}

function boardsOneByOne(cuts: readonly number[]): number {
  const boards: number[][] = [];
  for (const cut of cuts.toSorted((left, right) => right - left)) {
    // The sum starts with the new cut and adds a saw cut for each piece already there, so the last
    // piece has none: 47.875 + 48 + 0.125 = 96 fits.
    const board = boards.find(each => each.reduce((sum, length) => sum + length + 0.125, cut) <= 96.001);
    if (board) board.push(cut);
    else boards.push([cut]);
  }
  return boards.length;
}
