/*
 * Tests the summary page of a quote package by making the PDF and reading its texts back. `read`
 * turns each page into lines, so the tests compare what a customer would see, in order, without
 * positions. Most cases change one part of the same two quotes and check the lines it affects. The
 * last test covers the name of the file.
 */
import { expect, test } from "vitest";
import { textsOfPages } from "../../testing/records/pdfTexts";
import { deposit, plan } from "../../testing/records/quotePackage";
import { dec } from "../values/decimal";
import { groupedBy } from "../values/lists";
import type { Deductible, Deduction } from "./deductible";
import { type PackageSummary, packageFileName, packageSummaryPdf } from "./packageSummary";

/**
 * 501 has 3980 unpaid and charges 1500 of it, while 502 charges its full 960.40. So 2480 stays
 * open unless a test deducts it.
 */
const TWO = plan(["3980", "1500"], ["960.4", "960.4"]);
const LINK = "https://squareup.com/pay-invoice/1";

/**
 * The number comes from `deposit`, so a credit note made here is called RET-8 as well.
 */
const taken = (id: string, estimateID: string, amount: string, kind: Deductible["kind"] = "deposit"): Deduction => ({
  ...deposit(id, amount, { kind }),
  estimateID,
  amount: dec(amount),
});

/** Texts of each page by line, with " | " between columns. */
async function read(changes: Partial<PackageSummary>): Promise<readonly (readonly string[])[]> {
  const summary = { company: "Maple Row", customer: "Ann Smith", date: "December 3, 2026", plan: TWO, link: null };
  // The quotes have two pages and one. After a summary of one page they begin on pages 2 and 4.
  const pages = await textsOfPages(packageSummaryPdf({ ...summary, pageCounts: [2, 1], ...changes }));
  return pages.map(texts => {
    // No text may run into the bottom margin.
    expect(Math.min(...texts.map(({ y }) => y))).toBeGreaterThanOrEqual(56);
    expect(texts.filter(({ x }) => x >= 556)).toEqual([]); // Amounts end at the right margin, they don't begin there.
    // Texts at the same height form one line. An empty column leaves no text, so it is missing
    // from the line instead of showing as a gap.
    const lines = groupedBy(texts, ({ y }) => y);
    return Array.from(lines.values(), line => line.map(({ text }) => text).join(" | "));
  });
}

test("a summary says what is due for each quote, what was taken off, and how to pay", async () => {
  // With 2980 left of 3980, 1000 was billed earlier. Taking off 320.50 and the 1500 due now leaves
  // the balance of 1159.50.
  const quotes = TWO.quotes.map((quote, place) => (place === 0 ? { ...quote, left: dec("2980") } : quote));
  const deductions = [taken("7", "501", "300"), taken("8", "501", "20.5", "creditnote")];
  expect(await read({ plan: { ...TWO, quotes, deductions }, link: LINK })).toEqual([
    [
      "Maple Row",
      "Quote package",
      "Prepared for Ann Smith",
      "December 3, 2026",
      "Quote | Page | Quote total | Billed earlier | Deducted | Due now",
      "QT-501 | 2 | $3,980.00 | -$1,000.00 | -$320.50 | $1,500.00",
      "Less deposit RET-7 already paid: $300.00",
      "Less credit note RET-8: $20.50",
      "QT-502 | 4 | $960.40 | $960.40",
      "Quotes total | $4,940.40",
      "Billed earlier | -$1,000.00",
      "Deposits already paid | -$300.00",
      "Customer credits | -$20.50",
      "Due now | $2,460.40",
      "Balance after this payment | $1,159.50",
      "Pay online with Square:",
      LINK,
      expect.stringMatching(/^Each quote follows in full on the pages listed. Deposits already paid and credits are /),
      expect.stringMatching(/Credits taken off here are applied to the final invoice.$/),
    ],
  ]);
});

test.each([
  { deductions: [], says: "listed. One payment covers the amounts due now." },
  {
    deductions: [taken("7", "501", "2480")],
    says: "listed. Deposits already paid are deducted from the quote shown, so",
  },
  {
    deductions: [taken("8", "501", "2480", "giftcard")],
    says: "listed. Credits are deducted from the quote shown, so",
  },
])("a summary ends with the words: $says", async ({ deductions, says }) => {
  const [lines = []] = await read({ plan: { ...TWO, deductions } });
  expect(lines.join(" ")).toContain(says);
  // A deduction of 2480 and the charge of 1500 cover the whole 3980, so there is no balance to
  // show. Without the deduction 2480 remains and the line appears.
  expect(lines.some(line => line.startsWith("Balance after"))).toBe(deductions.length === 0);
});

test("nothing is written in letters that the PDF's fonts lack", async () => {
  const quotes = TWO.quotes.map((quote, place) => ({ ...quote, number: place === 0 ? "報價-1" : quote.number }));
  const deductions = [{ ...taken("7", "501", "300"), number: "定金-7" }];
  const foreign = { company: "Кухни Мира", customer: "王小明", plan: { ...TWO, quotes, deductions } };
  const lines = (await read(foreign)).flat();
  // The company's line is dropped altogether, and the customer becomes "the customer". Quotes and
  // deposits fall back on their IDs.
  expect(lines.slice(0, 2)).toEqual(["Quote package", "Prepared for the customer"]);
  expect(lines.slice(4, 6)).toEqual([
    expect.stringMatching(/^ID 501 \| 2 /),
    "Less deposit ID 7 already paid: $300.00",
  ]);
  expect(lines.join()).not.toContain("?");
  // The tab becomes a space and accented letters lose their accents, so the name stays readable.
  expect((await read({ customer: "Ann\tNguyễn" })).flat()).toContain("Prepared for Ann Nguyen");
  // Only the part that can be written is kept, without the brackets that would be left empty.
  expect((await read({ customer: "Li Wei (李伟) 王" })).flat()).toContain("Prepared for Li Wei");
});

test("what was asked for or deducted before leads from the total to the balance", async () => {
  const quotes = TWO.quotes.map((quote, place) =>
    place === 0 ? { ...quote, left: dec("830"), charge: dec("500") } : quote,
  );
  const [lines = []] = await read({ plan: { ...TWO, quotes } });
  expect(lines.slice(5, 11)).toEqual([
    "QT-501 | 2 | $3,980.00 | -$3,150.00 | $500.00",
    "QT-502 | 4 | $960.40 | $960.40",
    "Quotes total | $4,940.40",
    "Billed earlier | -$3,150.00",
    "Due now | $1,460.40",
    "Balance after this payment | $330.00",
  ]);
});

test("a number that is wider than its column has a line of its own", async () => {
  const numbers = ["QT-2026-SPRINGFIELD-00042", ""];
  const quotes = TWO.quotes.map((quote, place) => ({ ...quote, number: numbers[place] ?? "" }));
  const [lines = []] = await read({ plan: { ...TWO, quotes } });
  // The wide number stands alone and the rest of its row follows below. An empty number is
  // replaced by the ID.
  expect(lines.slice(5, 8)).toEqual([
    "QT-2026-SPRINGFIELD-00042",
    "2 | $3,980.00 | $1,500.00",
    "ID 502 | 4 | $960.40 | $960.40",
  ]);
});

test("a long summary goes on over pages, which the quotes' page numbers count", async () => {
  const many = plan(...Array.from({ length: 20 }, () => ["900", "100"] as const));
  // All 44 deductions belong to 503, so its rows must break across the first two pages.
  const deductions = Array.from({ length: 44 }, (_, place) => taken(`${place}`, "503", "1"));
  const customer = "Featherstonehaugh ".repeat(12);
  const pages = await read({
    plan: { ...many, deductions },
    customer,
    pageCounts: many.quotes.map(() => 3),
    link: LINK,
  });
  const lines = pages.flat();
  expect(pages.length).toBe(3);
  expect(lines.flatMap(line => /^QT-\d+ \| (\d+)/.exec(line)?.[1] ?? [])).toEqual(
    many.quotes.map((_, place) => `${pages.length + 1 + 3 * place}`),
  );
  expect(lines.filter(line => line.startsWith("Less deposit"))).toHaveLength(44);
  // A new page repeats the column titles and names the quote whose deductions go on.
  expect(pages[1]?.slice(0, 4)).toEqual([
    "Quote package, continued",
    "Quote | Page | Quote total | Billed earlier | Deducted | Due now",
    "QT-503, continued",
    expect.stringMatching(/^Less deposit RET-\d+ already paid: \$1.00$/),
  ]);
  // Only the totals are left for the third page, so it has no column titles.
  expect(pages[2]?.slice(0, 2)).toEqual(["Quote package, continued", "Quotes total | $18,000.00"]);
});

// Each character that a file name can't hold, the line break included, becomes one hyphen. Without
// a customer there is no double space before the date.
test.each([
  ["Ann Smith", "Quote package Ann Smith 2026-12-03.pdf"],
  ["", "Quote package 2026-12-03.pdf"],
  ['Smith/Lee: "A\\B"\n<1|2>*?', "Quote package Smith-Lee- -A-B---1-2--- 2026-12-03.pdf"],
])("a package for %j is named %j", (customer, name) => expect(packageFileName(customer, "2026-12-03")).toBe(name));
