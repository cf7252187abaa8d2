/*
 * Lays out quotes with a simple text measure and compares how many rows each page gets and how
 * high it becomes. The expected numbers depend on the header, row and closing heights together, so
 * a change to one of these constants can move rows to other pages here.
 */
import { expect, test } from "vitest";
import { quotePicture } from "../../testing/records/quotePictures";
import { line } from "../../testing/records/quotes";
import type { QuoteLine } from "../quote/quoteLine";
import { layoutPages } from "./pageLayout";
import { defaultCompany, type PicturePaper } from "./picture";

/**
 * At 10 pixels per character, the text column of 428 pixels holds 42 characters, whatever the real
 * fonts measure.
 */
function laidOut(lines: readonly QuoteLine[], paper: PicturePaper, note = "") {
  const data = quotePicture({ draft: { lines }, company: { ...defaultCompany, note } });
  return layoutPages(data, text => text.length * 10, paper);
}

// A letter page has 1605 - 70 = 1535 usable pixels. Header and table header take 512, so seven
// rows of 140 fit. Later pages start at 242 and hold nine.
test.each<[PicturePaper, lines: number, noteLines: number, pages: string]>([
  ["letter", 0, 0, "0 in 1605"],
  ["letter", 6, 0, "6 in 1605"],
  ["letter", 6, 1, "6 in 1605, 0 in 1605"],
  ["letter", 17, 0, "7 in 1605, 9 in 1605, 1 in 1605"],
  ["a4", 9, 0, "8 in 1754, 1 in 1754"],
  ["long", 1, 0, "1 in 1100"],
  ["long", 10, 30, "10 in 2706"],
  ["long", 89, 0, "88 in 12902, 1 in 600"],
])("on %s, the rows of each page for %i lines and a note of %i", (paper, count, noteLines, pages) => {
  const laid = laidOut(Array(count).fill(line()), paper, "Note\n".repeat(noteLines));
  expect(laid.map(({ rows, height }) => `${rows.length} in ${height}`).join(", ")).toBe(pages);
  expect(laid.filter(({ first }) => first)).toEqual(laid.slice(0, 1));
  expect(laid.filter(({ last }) => last)).toEqual(laid.slice(-1));
});

// Fifteen words fill three lines, and the SKU adds a fourth.
test("a row grows with its texts, up to two lines of title and five of description", () => {
  const words = (count: number) => "cabinet ".repeat(count);
  const lines = [line(), line({ description: words(15) }), line({ name: words(50), description: words(50) })];
  const rows = laidOut(lines, "letter").flatMap(page => page.rows);
  expect(rows.map(({ title, description, height }) => [title.length, description.length, height])).toEqual([
    [1, 1, 140],
    [1, 4, 162],
    [2, 5, 218],
  ]);
});
