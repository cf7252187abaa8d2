/*
 * Checks the printed texts of a quote picture: header, lines and totals. Each case changes a few
 * fields of a small draft and compares the finished strings, so rounding, dashes for unknown
 * amounts and left-out rows are all covered.
 */
import { expect, test } from "vitest";
import { discount, line, pricedLines, quoteCustomer, tax } from "../../testing/records/quotes";
import { makeDraft, type QuoteDraft } from "../quote/quoteDraft";
import { dec } from "../values/decimal";
import { defaultCompany } from "./picture";
import { pictureData } from "./pictureData";
import { emptySheet, type QuoteSheet } from "./quoteSheet";

/**
 * One minute before midnight in local time. Where local time is behind UTC, a date taken in UTC
 * would already be March 8.
 */
const LATE_ON_MARCH_7 = new Date(2026, 2, 7, 23, 59).getTime();

function shown(draft: Partial<QuoteDraft>, sheet: Partial<QuoteSheet> = {}) {
  const whole = makeDraft({ lines: pricedLines(["1000"]), ...draft });
  return pictureData(whole, emptySheet(sheet), defaultCompany, "USD", LATE_ON_MARCH_7);
}

// Blanks count as no name, so the customer of the quote takes over. Without a customer either, the
// name is empty.
test("the header has what was typed, and the quote's customer where no name was", () => {
  const draft = { customer: quoteCustomer() };
  const typed = { prospectName: " Ana ", phone: " 555-0134", project: "Kitchen ", number: " 17 " };
  const header = { customer: "Ana", phone: "555-0134", project: "Kitchen", number: "17", date: "Mar 07, 2026" };
  expect(shown(draft, typed)).toMatchObject(header);
  expect(shown(draft, { prospectName: " " }).customer).toBe("Acme Kitchens");
  expect(shown({}).customer).toBe("");
});

// The last case shows that the rate is rounded before it is multiplied: 2.5 × 1,200.01 =
// 3,000.025, printed as 3,000.03. The unrounded rate would give 3,000.01.
test.each([
  [{}, { index: "1", title: "Base cabinet", detail: "SKU: B30", sku: "B30" }],
  [{ name: "B30" }, { title: "B30", detail: "" }],
  [{ name: "" }, { title: "B30", detail: "SKU: B30" }],
  [{ sku: "" }, { title: "Base cabinet", detail: "" }],
  [{ rate: null }, { rate: "—", amount: "—" }],
  [
    { rate: dec("1200.005"), quantity: dec("2.50") },
    { quantity: "2.5", rate: "1,200.01", amount: "3,000.03" },
  ],
])("a line, case %#", (changes, printed) => expect(shown({ lines: [line(changes)] }).lines).toMatchObject([printed]));

// With every charge, the tax applies after the discount and leaves out delivery and assembly:
// 6.25% of 800 is 50, and 800 + 50 + 25 + 40 = 915. A discount above the subtotal makes the total
// unknown and gets no row of its own.
test.each<[string, Partial<QuoteDraft>, Partial<QuoteSheet>, readonly string[]]>([
  ["nothing to add", { discount: discount("0") }, { assemblyFeeText: "0" }, ["Sub Total 1,000.00", "Total $1,000.00"]],
  [
    "every charge",
    { discount: discount("20%"), tax: tax(), shippingCharge: dec("25") },
    { assemblyFeeText: "40" },
    [
      "Sub Total 1,000.00",
      "Discount (20%) (-) 200.00",
      "MA Sales Tax (6.25%) 50.00",
      "Delivery 25.00",
      "Assembly 40.00",
      "Total $915.00",
    ],
  ],
  ["too much off", { discount: discount("1001") }, {}, ["Sub Total 1,000.00", "Total —"]],
  ["no rate", { lines: pricedLines([null]), tax: tax() }, {}, ["Sub Total —", "MA Sales Tax (6.25%) —", "Total —"]],
])("the totals with %s", (_, draft, sheet, rows) => {
  const { totals, total } = shown(draft, sheet);
  expect([...totals, total].map(({ label, value }) => `${label} ${value}`)).toEqual(rows);
});
