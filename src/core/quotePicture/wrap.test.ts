/*
 * Checks how text is broken into lines and shortened with an ellipsis. Where exact results are
 * expected, the measure counts UTF-16 units, so a width of 8 means 8 units. The last test limits
 * how much text may be measured.
 */
import { expect, test } from "vitest";
import { FONTS } from "./fonts";
import { oneLine, wrap } from "./wrap";

/**
 * One visible character of 8 UTF-16 units. With the skin tone after it, it has 10 and exceeds the
 * width of 8.
 */
const FAMILY = "👨‍👩‍👧";

// "five a b" would fit into 8, but not with the ellipsis, so the b is dropped too.
test.each<[what: string, text: string, limit: number, lines: readonly string[]]>([
  ["gives a line for no text", "", 2, [""]],
  ["fills each line", "one  two\tsix seven", 5, ["one two", "six", "seven"]],
  ["keeps empty lines but for the last", "one\r\n\r\ntwo\n \n\n", 3, ["one", "", "two"]],
  ["breaks a long word, and goes on after it", "a bcdefghijklmnopqr s", 5, ["a", "bcdefghi", "jklmnopq", "r s"]],
  ["makes room for the ellipsis", "one four five a b more", 2, ["one four", "five a…"]],
  ["shows that a paragraph is left out", "one\ntwo", 1, ["one…"]],
  ["breaks between characters", "abcdefg😀e\u0301", 5, ["abcdefg", "😀e\u0301"]],
  ["cuts between characters", "abcdefe\u0301 more", 1, ["abcdef…"]],
  ["gives a line to a character that is too wide", `${FAMILY}🏽${FAMILY}🏽`, 2, [`${FAMILY}🏽`, `${FAMILY}🏽`]],
])("wrap %s", (_, text, limit, lines) => expect(wrap(text, 8, FONTS.body, line => line.length, limit)).toEqual(lines));

test.each([
  [" Ana\n Ruiz ", "Ana Ruiz"],
  ["# 12345678", "# 12345…"],
  ["abcdef😀g", "abcdef…"],
])("on one line %j is %j", (text, line) => expect(oneLine(text, 8, FONTS.body, ({ length }) => length)).toBe(line));

// The last text is a single character of 100,001 units, yet it has to be split to give five lines.
test.each([
  { what: "one word", text: "W".repeat(100_000), width: 20 },
  { what: "many words", text: "W ".repeat(100_000), width: 20 },
  { what: "characters without a width", text: "\u200b".repeat(100_000), width: 0 },
  { what: "one character", text: `e${"\u0301".repeat(100_000)}`, width: 0 },
])("little is measured of a huge text of $what", ({ text, width }) => {
  // Adds up what both calls measure. Staying below 50,000 means that neither can measure the whole
  // text even once.
  let measured = 0;
  const measure = (line: string) => {
    measured += line.length;
    return line.length * width;
  };
  const lines = wrap(text, 428, FONTS.body, measure, 5);
  expect(lines).toHaveLength(5);
  expect(lines.at(-1)).toMatch(/…$/);
  expect(oneLine(text, 428, FONTS.body, measure)).toMatch(/…$/);
  expect(measured).toBeLessThan(50_000);
});
