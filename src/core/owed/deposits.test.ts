import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import { dec } from "../values/decimal";
import { partsOf } from "./deposits";

const QUOTES = [
  documentOf("quotes", { id: "501", number: "QT-1", total: dec("1000") }),
  documentOf("quotes", { id: "502", number: "QT-2", total: dec("400") }),
  documentOf("quotes", { id: "503", number: "QT-3", total: dec("300"), status: "declined" }),
];

test.each<{ paid: readonly (readonly [total: string, quotes: string])[]; parts: readonly string[] }>([
  { paid: [["600", "QT-1, QT-2"]], parts: ["600", "0"] },
  { paid: [["1100", "QT-1, QT-2"]], parts: ["1000", "100"] },
  {
    paid: [
      ["700", "QT-1, QT-2"],
      ["700", "QT-1, QT-2"],
    ],
    parts: ["1000", "400"],
  },
  {
    paid: [
      ["900", "QT-1, QT-2"],
      ["500", "QT-1"],
    ],
    parts: ["1000", "400"],
  },
  // Any excess counts for the last quote.
  { paid: [["1500", "QT-1, QT-2"]], parts: ["1000", "500"] },
  // QT-3 was declined, and QT-9 doesn't exist.
  { paid: [["300", "QT-3, QT-9, QT-2"]], parts: ["0", "300"] },
])("$paid counts $parts in all", ({ paid, parts }) => {
  const deposits = paid.map(([total, project], place) =>
    documentOf("retainerInvoices", { id: `${place}`, project, total: dec(total), balance: dec("0") }),
  );
  const money = { deposits, links: { links: [], asked: dec("0"), other: null } };
  const quoteNumbered = (number: string) => QUOTES.find(each => each.number === number) ?? null;
  const sums = QUOTES.slice(0, 2).map(quote =>
    [...partsOf(quote, { ...money, quoteNumbered }).values()].reduce((sum, part) => sum.plus(part), dec("0")),
  );
  expect(sums.map(String)).toEqual(parts);
});
