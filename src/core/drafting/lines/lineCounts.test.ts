import { expect, test } from "vitest";
import { COMPANY_ITEMS } from "../../../testing/records/cabinets";
import { type CountedLine, isCountSaid } from "./lineCounts";

/** Which quantities a B30 may get, but for the one that it has. */
function allowed(said: string, now: number, line: Partial<CountedLine> = {}): readonly number[] {
  const counts = Array.from({ length: 12 }, (_, place) => place + 1).filter(count => count !== now);
  return counts.filter(after =>
    isCountSaid(
      [said],
      { sku: "B30_WS", now, after, replaced: [], isResized: false, isAnswer: false, quoted: [], ...line },
      COMPANY_ITEMS,
    ),
  );
}

test.each([
  ["make it two", [2]],
  ["no, just two", [2]],
  ["the b30s are two, not four", [2]],
  ["b30s: 7 in all", [7]],
  ["b30s go from four to 7", [7]],
  ["three more b30s", [7]],
  ["another b30", [5]],
  ["one less base", [3]],
  ["take two of the b30s off", [2]],
  ["change one of the b30s to a b33", [3]],
  ["make one of the b30s a b33", [3]],
  ["double the b30s", [8]],
  ["cut those in half", [2]],
  ["b30: 4 -> 6", [6]],
  ["-1 b30, +2 b36", [3]],
  ["that's four b30s, and one more", [5]],
  ["two b30s", [2, 6]],
  ["one of the b30s has to come off, just the one", [3]],
  ["one more b30, that makes five", [5]],
  ["two more b30s so she has six", [6]],
  ["one more b30. Okay, one more b30", [5]],
  ["I wrote five b30s but it's six", [6]],
  ["it must be b30 three piece", [3]],
  ["leave it all the way it is", []],
  ["four b30s, that's right", []],
  ["two more for the back wall", [6]],
  ["two more uppers, the b30s are fine", []],
  ["four b36, the b30s stay at two", [2]],
  ["the b30s are good, all we need is two b36", []],
  ["she texted that two of the four b30s can go", [2]],
  ["swap just one of the b30s for a b33", [3]],
  ["b30: five, not four", [5]],
  ["he's got four b30s and needs six", [6]],
  ["we had four b30s, it should be six altogether", [6]],
  ["two of the b36", []],
  ["b30s at 199 each", []],
  ["make two of them drawer bases", [2]],
  ["two of those should be b33", [2]],
  ["another 30", [5]],
])("“%s” makes four B30 %j", (said, counts) => expect(allowed(said, 4)).toEqual(counts));

test.each([
  ["two b36 and three b30", [3]],
  ["b36 4, b30 2", [2]],
  ["b30 x3 instead of x2", [3]],
  ["two each of b36 and b30", [2]],
  ["a b30 on each side of the range", [2]],
  ["two b30s for the long wall and one for the island", [1, 2, 3]],
  ["a 30 inch base and two 36 inch bases", [1]],
  ["base run: b15, b30, b36, b30", [1, 2]],
  ["two b30, one on each side", [2]],
  ["four b30s, two for each kitchen", [4]],
  ["two more cabinets, the b30", [2]],
  ["a base, the 30 inch one", [1]],
  ["two 30 bases and a 36", [2]],
  ["one 36 two 30s", [2]],
  ["2xb30, 4xb36", [2]],
  ["just the b30", [1]],
  ["no b30, just two b36", []],
  ["two b36", []],
])("“%s” adds %j B30", (said, counts) => expect(allowed(said, 0)).toEqual(counts));

test("what can't be judged may be", () => {
  expect(allowed("a few b30s", 0)).toHaveLength(12);
  expect(allowed("36 high", 0, { isAnswer: true })).toHaveLength(12);
  expect(allowed("change the 33s to 30s", 0, { replaced: [3] })).toEqual([3]);
  expect(allowed("trade the b33s for b30s, one for one", 0, { replaced: [3] })).toEqual([3]);
  expect(allowed("swap the b33s for b36s, same count", 0, { replaced: [3] })).toEqual([]);
  expect(allowed("b33s out, b30s in, same count", 0, { replaced: [3] })).toEqual([3]);
});
