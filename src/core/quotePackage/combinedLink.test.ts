import { expect, test } from "vitest";
import { dec } from "../values/decimal";
import { CombinedLink, combinedLink } from "./combinedLink";

const FIRST = { estimateId: "501", estimateNumber: "QT-501", amount: 100.1 };
const SECOND = { estimateId: "502", amount: "500.20" };
const DEPOSIT = { retainerId: "7", number: "RET-7", amount: 300 };
const NOTE = { kind: "creditnote", creditId: "8", amount: 20.5 };
const ROW = { amount: 600.3, quotes: [{ ...FIRST, credits: [NOTE], deposits: [DEPOSIT] }, SECOND] };

const read = (row: unknown) => combinedLink(row, "501", dec("100.1"));

test("a combined link says what it is for", () => {
  const link = read(ROW);
  expect(link && CombinedLink.caption(link, "USD")).toBe(
    "Part of one $600.30 payment link for quotes QT-501 and ID 502, less deposit RET-7 ($300.00), credit note ID 8 ($20.50).",
  );
  const third = { estimateId: "503", estimateNumber: "QT-503", amount: 0.7 };
  const longer = read({ amount: 601, quotes: [FIRST, SECOND, third] });
  expect(longer && CombinedLink.caption(longer, "USD")).toBe(
    "Part of one $601.00 payment link for quotes QT-501, ID 502 and QT-503.",
  );
  expect([read(null), read(undefined)]).toEqual([null, null]);
});

test.each([
  ["no record", "combined"],
  ["no quotes", { amount: 0, quotes: [] }],
  ["a cent that is missing", { ...ROW, amount: 600.31 }],
  ["a quote that comes twice", { amount: 200.2, quotes: [FIRST, FIRST] }],
  [
    "another charge for the quote",
    {
      amount: 600.3,
      quotes: [
        { ...FIRST, amount: 100 },
        { ...SECOND, amount: 500.3 },
      ],
    },
  ],
  ["only other quotes", { amount: 500.2, quotes: [SECOND] }],
  [
    "an amount that can't be read",
    { amount: 100.1, quotes: [{ ...FIRST, deposits: [{ ...DEPOSIT, amount: "much" }] }] },
  ],
  ["a credit of an unknown kind", { amount: 100.1, quotes: [{ ...FIRST, credits: [{ ...NOTE, kind: "voucher" }] }] }],
  ["half a list", { amount: 100.1, quotes: [{ ...FIRST, credits: [NOTE, 8] }] }],
])("a combined link with %s can't be read", (_, row) => {
  expect(() => read(row)).toThrow("a combined payment link Tessan could not read");
});
