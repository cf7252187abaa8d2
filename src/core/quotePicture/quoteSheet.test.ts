/*
 * Checks how the details typed for a picture turn into amounts, labels and error messages, when
 * they keep a quote out of Books, and how stored details are decoded. The totals cases share a
 * helper that starts from a single line of 100 and an empty sheet, so a case states just what
 * differs. Expected amounts can therefore be followed from that 100.
 */
import { expect, test } from "vitest";
import { discount, exemption, pricedLines, tax } from "../../testing/records/quotes";
import { makeDraft, type QuoteDraft } from "../quote/quoteDraft";
import { dec } from "../values/decimal";
import {
  booksBlocker,
  decodeSheet,
  emptySheet,
  feeAmount,
  percentage,
  type QuoteSheet,
  sheetTotals,
} from "./quoteSheet";

const INVALID_FEE = "Enter an assembly fee of zero or more.";
const INVALID_RATE = "Enter a tax rate from 0 to 100%.";
const TOO_MUCH_OFF = "The discount is larger than the item subtotal.";

function totals(draft: Partial<QuoteDraft>, sheet: Partial<QuoteSheet> = {}) {
  return sheetTotals(makeDraft({ lines: pricedLines(["100"]), ...draft }), emptySheet(sheet));
}

function ownTax(name: string, percentageText: string): Partial<QuoteSheet> {
  return { customTax: { name, percentageText } };
}

// A blank fee means zero, while undefined stands for the null of an invalid one. 9.995 becomes 10
// because fees are rounded to cents.
test.each([
  [" ", "0"],
  [" $1,250.5", "1250.5"],
  ["9.995", "10"],
  ["189,50", undefined],
  ["-5", undefined],
  ["abc", undefined],
])("the fee %j is %s", (typed, fee) => expect(feeAmount(typed)?.toString()).toBe(fee));

// Unlike a blank fee, a blank rate is invalid, so a tax without a rate can't pass as 0%.
test.each([
  ["6.25% ", "6.25"],
  ["100", "100"],
  ["100.5", undefined],
  ["-1", undefined],
  ["6,25", undefined],
  ["", undefined],
])("the tax rate %j is %s", (typed, rate) => expect(percentage(typed)?.toString()).toBe(rate));

test("delivery and assembly are added after tax", () => {
  // 20% off 100 leaves 80, and 6.25% of that is 5. Delivery is rounded from 24.995 to 25 before it
  // is added, so the total is 80 + 5 + 25 + 40 = 150.
  const draft = { discount: discount("20%"), tax: tax(), shippingCharge: dec("24.995") };
  expect(totals(draft, { assemblyFeeText: "40" })).toEqual({
    subtotal: dec("100"),
    discount: dec("20"),
    discountLabel: "Discount (20%)",
    tax: { label: "MA Sales Tax (6.25%)", shown: true, amount: dec("5") },
    delivery: dec("25"),
    assembly: dec("40"),
    total: dec("150"),
    errors: [],
  });
});

test.each([
  [{}, null, null],
  [{ discount: discount("15") }, dec("15"), "Discount"],
  [{ discount: discount("101") }, null, "Discount"],
])("the discount row, case %#", (draft, amount, label) => {
  expect(totals(draft)).toMatchObject({ discount: amount, discountLabel: label });
});

// A tax typed on the sheet replaces both the quote's tax and its exemption. City at 7.125% applies
// to 100 - 10 = 90, which gives 6.4125, rounded to 6.41. A tax without a rate has no amount, so
// there is no total either.
test.each<[label: string, Partial<QuoteDraft>, Partial<QuoteSheet>, amount: string | null, total: string | null]>([
  ["No sales tax", {}, {}, "0", "100"],
  ["Tax exempt (RESALE)", { taxExemption: exemption() }, {}, "0", "100"],
  ["Tax exempt", { taxExemption: exemption({ code: "" }) }, {}, "0", "100"],
  ["MA Sales Tax", { tax: tax({ percentage: null }) }, {}, null, null],
  ["City (7.125%)", { tax: tax(), discount: discount("10") }, ownTax(" City ", "7.125"), "6.41", "96.41"],
  ["City (8%)", { taxExemption: exemption() }, ownTax("City", "8"), "8", "108"],
  ["Sales tax (0%)", {}, ownTax(" ", "0"), "0", "100"],
  ["City", { tax: tax() }, ownTax("City", ""), null, null],
])("the tax row %j", (label, draft, sheet, amount, total) => {
  const result = totals(draft, sheet);
  // Null stays null here, but "0" is a non-empty string and becomes a decimal zero.
  expect(result.tax).toEqual({ label, shown: label !== "No sales tax", amount: amount && dec(amount) });
  expect(result.total).toEqual(total && dec(total));
});

// A missing total needn't come with an error: a line without a rate leaves the subtotal null, so
// the discount isn't judged. Errors come in the order discount, tax rate, fee.
test.each<[string, Partial<QuoteDraft>, Partial<QuoteSheet>, readonly string[]]>([
  ["a line has no rate", { lines: pricedLines([null]), discount: discount("5") }, {}, []],
  ["the discount is too large", { discount: discount("100.01") }, {}, [TOO_MUCH_OFF]],
  ["the fee is unreadable", {}, { assemblyFeeText: "abc" }, [INVALID_FEE]],
  [
    "all is wrong",
    { discount: discount("100.01") },
    { ...ownTax("City", "101"), assemblyFeeText: "-5" },
    [TOO_MUCH_OFF, INVALID_RATE, INVALID_FEE],
  ],
])("there is no total while %s", (_, draft, sheet, errors) => {
  expect(totals(draft, sheet)).toMatchObject({ total: null, errors });
});

// The tax is checked before the fee, so even a picture tax of 0% blocks the quote and hides the
// unreadable fee.
test.each<[Partial<QuoteSheet>, unknown]>([
  [{ prospectName: "Ana", project: "Kitchen", assemblyFeeText: "$0.00" }, null],
  [{ ...ownTax("", "0"), assemblyFeeText: "abc" }, expect.stringMatching(/^Picture-only tax rates are not sent/)],
  [{ assemblyFeeText: "abc" }, INVALID_FEE],
  [{ assemblyFeeText: "40" }, expect.stringMatching(/^Books drafts have no assembly fee/)],
])("what keeps a quote with the sheet %j from Books", (sheet, blocker) => {
  expect(booksBlocker(emptySheet(sheet))).toEqual(blocker);
});

const FILLED = {
  prospectName: "Ana",
  phone: "5",
  project: "Bath",
  number: "7",
  assemblyFeeText: "4",
  ...ownTax("", "1"),
};

// A tax with one invalid field is dropped whole, and unknown fields such as `other` are left out.
test.each([
  [{ ...FILLED, other: "x" }, FILLED],
  [{ phone: 5, project: "Bath", customTax: { name: "City", percentageText: 7 } }, { project: "Bath" }],
  [null, {}],
])("decodeSheet %#", (stored, sheet) => expect(decodeSheet(stored)).toEqual(emptySheet(sheet)));
