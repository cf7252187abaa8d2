import { expect, test } from "vitest";
import { pastedRows, replacingRows } from "./listRows";

test.each([
  { what: "count the blank lines", text: "a\r\n\r b \nc", rows: ["1-1 a", "3-3 b", "4-4 c"] },
  {
    what: "join the lines of a quoted CSV field",
    text: 'qty,sku\n2,"B15\n\n""left"""\n1,B18',
    rows: ["1-1 qty,sku", '2-4 2,"B15  ""left"""', "5-5 1,B18"],
  },
  {
    what: "go on after a field that never closes",
    text: 'qty,sku\n2,"B15\n1,B18',
    rows: ["1-1 qty,sku", '2-2 2,"B15', "3-3 1,B18"],
  },
  {
    what: "take no inch mark for a quote",
    text: 'qty,sku\n2,base 15"\n1,base 18"',
    rows: ["1-1 qty,sku", '2-2 2,base 15"', '3-3 1,base 18"'],
  },
  { what: "know no quotes without a CSV header", text: '"B15\nB18"', rows: ['1-1 "B15', '2-2 B18"'] },
])("pasted rows $what", ({ text, rows }) =>
  expect(pastedRows(text).map(({ row, last, text }) => `${row}-${last} ${text}`)).toEqual(rows),
);

test.each([
  [2, 2, [" x ", "", "y\r\nz"], "a\nx\ny z\nc"],
  [2, 3, ["b c"], "a\nb c"],
  [0, 1, ["x"], null],
  [3, 2, ["x"], null],
  [3, 4, ["x"], null],
  [1, 1, [" ", "\n"], null],
])("lines %i to %i replaced by %j give %j", (first, last, lines, text) =>
  expect(replacingRows("a\r\nb\r\nc", first, last, lines)).toBe(text),
);
