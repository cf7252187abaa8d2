/*
 * Runs tables of phrases and words through the two converters and compares each result with an
 * exact string, or with null.
 */
import { expect, test } from "vitest";
import { digitOf, spokenNumbers } from "./spokenNumbers";

// The row of eight "hundred" reaches the size limit: seven of them multiply to 1e14, an eighth
// would make 1e16, so it starts a new number, 100. In "twenty twelve", 20 leaves room only for
// values below 10, so 12 stands alone.
test.each([
  ["one hundred and five", "105"],
  ["A dozen  uppers, two dozen bases", "12 uppers, 24 bases"],
  ["two dozen and five", "29"],
  ["a hundred bases and a million", "100 bases and a 1000000"],
  ["five hundred thousand and twenty-one", "500021"],
  ["two thousand five hundred", "2500"],
  ["thousand", "1000"],
  ["twenty five and twenty twelve", "25 and 20 12"],
  ["nineteen eighty", "19 80"],
  ["five five zero", "5 5 0"],
  ["3 hundred", "3 100"],
  ["3 point 5 and 007 point moldings", "3.5 and 7 point moldings"],
  ["point five", "point 5"],
  ["one point two five inches", "1.25 inches"],
  ["two point oh five", "2.05"],
  ["one point ten", "1 point 10"],
  ["two b thirty sixes and the thirties, the big ones", "2 b 36s and the thirties, the big ones"],
  ["two, six. and", "two, six. and"],
  ["a six-inch lazy-susan b-one-x", "a 6 inch lazy-susan b 1 x"],
  [`${"hundred ".repeat(8)}bases`, "100000000000000 100 bases"],
  ["", ""],
])("'%s' is written '%s'", (text, written) => expect(spokenNumbers(text)).toBe(written));

test.each([
  ["12", "12"],
  ["Oh", "0"],
  ["nine", "9"],
  ["ten", null],
  ["b3", null],
])("digitOf %s is %s", (word, digit) => expect(digitOf(word)).toBe(digit));
