/*
 * Checks how the quote behind a picture is carried along as a text plus a sheet, and how it is
 * decoded and summed up. The text is read back with parseQuoteText, so the tests show what an
 * import would find. Several cases make sure that the text and the sheet don't contradict each
 * other, for instance about the customer or the tax.
 */
import { expect, test } from "vitest";
import { discount, exemption, line, location, priceList, quoteCustomer, tax } from "../../testing/records/quotes";
import { makeDraft, type QuoteDraft } from "../quote/quoteDraft";
import { parseQuoteText } from "../quote/textImport/parseQuoteText";
import { dec } from "../values/decimal";
import { decodePictureQuote, pictureQuote, pictureQuoteSummary } from "./pictureQuote";
import { emptySheet, type QuoteSheet } from "./quoteSheet";

const draft = makeDraft({ lines: [line({ quantity: dec("6") })], customer: quoteCustomer(), tax: tax() });
const customTax = { name: "RI", percentageText: "7" };

/**
 * Passes null as the filled-in number, which has a test of its own below.
 */
function carried(changes: Partial<QuoteDraft>, sheet: Partial<QuoteSheet> = {}, currencyCode = "USD") {
  return pictureQuote({ ...draft, ...changes }, emptySheet(sheet), null, currencyCode);
}

// Equal results prove that neither value leaves a trace in the text or the sheet.
test("a picture doesn't tell the customer the location or the price list", () => {
  expect(carried({ location: location(), priceList: priceList() })).toEqual(carried({}));
});

// A typed name that equals the customer's after trimming stays in the text alone. Another name
// travels in the sheet alone, so the text doesn't name a customer whom the picture doesn't show.
test.each([
  { typed: "", customer: quoteCustomer(), inText: "Acme Kitchens", inSheet: "" },
  { typed: " Acme Kitchens ", customer: quoteCustomer(), inText: "Acme Kitchens", inSheet: "" },
  { typed: "Pat Lee", customer: quoteCustomer(), inText: null, inSheet: "Pat Lee" },
  { typed: "Pat Lee", customer: null, inText: null, inSheet: "Pat Lee" },
])("with $typed typed, only the name on the picture travels", ({ typed, customer, inText, inSheet }) => {
  const { text, sheet } = carried({ customer }, { prospectName: typed });
  expect([parseQuoteText(text).customerName, sheet.prospectName]).toEqual([inText, inSheet]);
});

test.each([{}, { tax: null, taxExemption: exemption() }])(
  "a picture's own tax takes the place of Books': %#",
  books => {
    const { text, sheet } = carried(books, { customTax });
    expect(parseQuoteText(text)).toMatchObject({ taxName: null, taxExemptionCode: null });
    expect(sheet.customTax).toEqual(customTax);
  },
);

// The customer's name is left out of the text here, but the currency must still come from that
// customer.
test("without a currency it is the customer's, also when the picture has another name", () => {
  const { text } = carried({ customer: quoteCustomer({ currencyCode: "CAD" }) }, { prospectName: "Pat Lee" }, "");
  expect(parseQuoteText(text).currencyCode).toBe("CAD");
});

// The filled-in number is kept only while the sheet still says the same and it isn't empty. Making
// and decoding apply the same rule.
test.each([
  ["QT-7", "QT-7", "QT-7"],
  ["QT-7", "Mine", null],
  ["", "", null],
])("the filled-in number %j on a sheet that says %j travels as %j", (filledInNumber, number, kept) => {
  const sheet = emptySheet({ number });
  expect(pictureQuote(draft, sheet, filledInNumber, "USD").filledInNumber).toBe(kept);
  expect(decodePictureQuote({ text: "", sheet, filledInNumber })?.filledInNumber).toBe(kept);
});

test.each([[null], ["Quote"], [[]], [{ text: 5 }]])("%j is no picture's quote", value => {
  expect(decodePictureQuote(value)).toBeNull();
});

// In the first case, 1,134.00 plus 6.25% tax, rounded to 70.88, gives 1,204.88. In the second,
// 1,134 - 134 = 1,000, then 7% tax, 25 for delivery and 100 for assembly make 1,195. A missing
// rate leaves the total out. If the text can't be read as a quote, the sheet's project remains,
// cut to 60 characters.
test.each([
  [carried({}), "Quote for Acme Kitchens · 1 line · $1,204.88"],
  [
    carried(
      { discount: discount("134"), shippingCharge: dec("25") },
      { prospectName: "Pat\nLee", number: "QT-7", project: "Lake house", assemblyFeeText: "100", customTax },
    ),
    "Quote QT-7 for Pat Lee · Lake house · 1 line · $1,195.00",
  ],
  [carried({ customer: null, lines: [line(), line({ rate: null })] }), "Quote · 2 lines"],
  [{ ...carried({}, { project: "x".repeat(999) }), text: "Hello" }, `Quote · ${"x".repeat(60)}…`],
])("the summary is one line, with the picture's total: %#", (quote, summary) => {
  expect(pictureQuoteSummary(quote)).toBe(summary);
});
