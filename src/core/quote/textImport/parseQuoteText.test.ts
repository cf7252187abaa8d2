/*
 * Pins down what `parseQuoteText` accepts, what it returns and the exact sentence with which it
 * refuses a text. Most cases put a few rows into a minimal valid quote, or change one part of
 * `LEGACY`, so that a single detail decides the result. Refusals go through `refusalOf`, which
 * turns the thrown error into its reason. The last tests cover texts that are cut short and huge
 * texts that must be refused quickly.
 */
import { describe, expect, test } from "vitest";
import { processorTime } from "../../../testing/computer/processorTime";
import { discount } from "../../../testing/records/quotes";
import { dec } from "../../values/decimal";
import { TessanError } from "../../values/errors";
import type { QuoteLine } from "../quoteLine";
import type { ImportedQuote } from "./importedQuote";
import { parseQuoteText } from "./parseQuoteText";

/**
 * The sums are consistent: 2 × 343.00 is 686.00, 6.25% of that is 42.875, rounded to 42.88, and
 * with 25.00 for shipping the total is 753.88.
 */
const COPIED = `Quote for Acme Kitchens

Items:
1. B30_WS — Base 30: 2 each × USD 343.00 = USD 686.00
   Maple, shaker door

Subtotal: USD 686.00
Tax (MA Sales Tax, 6.25%): USD 42.88
Shipping: USD 25.00
Total: USD 753.88`;

/**
 * Says the same as `COPIED`, so that one expected result serves both forms.
 */
const LEGACY = `Quote
Customer: Acme Kitchens
Currency: USD

Items:
1. B30_WS — Base 30 | Qty 2 each | Rate USD 343.00 | Line total USD 686.00
   Maple, shaker door

Subtotal: USD 686.00
Tax (MA Sales Tax, 6.25%): USD 42.88
Shipping: USD 25.00
Estimated total: USD 753.88`;

/**
 * These sentences are written out here instead of imported from the parser, so that a changed
 * wording fails the tests.
 */
const NOT_A_QUOTE = "Paste the complete text produced by Copy text, starting with Quote.";
const TOO_LONG = "This text is too long to be a quote.";
const NEEDS = "needs its quantity and SKU, like “1 × B36_WSx @ $343.00”. Indent the lines of a description.";

const BROKEN = "doesn't go with the rest of the quote. Check whether one line has become two.";

/**
 * The rows follow the title directly, because the first blank row ends the heading. The item and
 * total below keep the rest of the quote valid.
 */
const withHeading = (rows: string) => `Quote for Acme\n${rows}\n\n1 × B30\n\nTotal: 0`;
const withItems = (rows: string) => `Quote\n\n${rows}\n\nTotal: 0`;
const withTotals = (rows: string) => `Quote\n\n1 × B30\n\n${rows}\nTotal: 0`;
/**
 * Replaces the first match of a string or pattern, and `$1` in `other` stands for a matched group.
 * If nothing matches, `LEGACY` stays valid, so a test that expects a refusal fails.
 */
const legacyWith = (part: string | RegExp, other: string) => LEGACY.replace(part, other);

/** Reason why the text can't be imported, or null if it can. */
function refusalOf(text: string): string | null {
  try {
    parseQuoteText(text);
    return null;
  } catch (error) {
    // Other errors are thrown again, so that a crash in the parser can't pass for a refusal.
    if (!(error instanceof TessanError) || !error.message.startsWith("Unable to import quote. ")) throw error;
    return error.message.slice("Unable to import quote. ".length);
  }
}

// The messenger's text keeps plain spaces at its start and in the description, and has no-break
// spaces elsewhere. `parseQuoteText` converts a whole text at once only if it has no plain space,
// so here the rows must cope with the mixture themselves.
test.each([
  ["Copy text", COPIED],
  [
    "Copy text as a messenger leaves it",
    `\r\n ${COPIED.replaceAll("\n", "\r\n").replace(/(?<!Maple,|shaker) /g, "\u00a0")}\n`,
  ],
  ["the legacy form", LEGACY],
  ["the legacy form with its shipping first", legacyWith(/(Tax .*)\n(Shipping.*)/, "$2\n$1")],
])("%s is read", (_, text) => {
  // `toEqual` compares the whole quote, so a value that lands in the wrong field fails too. The ID
  // is random, so only its pattern is checked.
  expect(parseQuoteText(text)).toEqual({
    lines: [
      {
        sourceItemID: expect.stringMatching(/^import-[\dA-F-]{36}$/),
        booksItemID: null,
        sku: "B30_WS",
        name: "Base 30",
        description: "Maple, shaker door",
        unit: "each",
        quantity: dec("2"),
        rate: dec("343"),
      },
    ],
    linesWithoutUnits: [],
    customerName: "Acme Kitchens",
    currencyCode: "USD",
    locationName: null,
    taxName: "MA Sales Tax",
    taxPercentage: dec("6.25"),
    taxExemptionCode: null,
    shippingCharge: dec("25"),
    discount: null,
  });
});

// A repeated heading row overrides the earlier one, so "Location: B" wins over "Location: A". A
// currency in the heading keeps its spelling, "Cad", and still matches "cad 5.00", while one taken
// from an amount becomes capitals: "eur 5" gives "EUR".
test.each<[text: string, Partial<ImportedQuote>]>([
  ["Quote\n\nTotal: $0.00", { lines: [], customerName: null, currencyCode: "USD" }],
  [withHeading("Customer: Not selected"), { customerName: null, currencyCode: null }],
  [withHeading("Location: A\nCustomer: Bo\nPrice list: Trade\nLocation: B"), { customerName: "Bo", locationName: "B" }],
  ["Quote\nCurrency: Cad\n\nEstimated total: cad 5.00", { currencyCode: "Cad" }],
  [withItems("1 × B30 @ eur 5"), { currencyCode: "EUR" }],
  [withTotals("Shipping: 1,000.50\nDiscount: 100%"), { shippingCharge: dec("1000.5"), discount: discount("100%") }],
  [withTotals("Tax: $0.00"), { taxName: null, taxExemptionCode: null }],
  [legacyWith("Currency: USD", "Location: Dock\nPrice list: Trade").replaceAll("USD ", ""), { locationName: "Dock" }],
])("%j says %j", (text, said) => expect(parseQuoteText(text)).toMatchObject(said));

// A line total never becomes the rate: "3 × B24 = $5" has the rate null. Descriptions lose one
// step of indentation, which is up to three spaces or one tab. So five spaces before "Three" leave
// two, and two tabs before "Two" leave one. No-break spaces count as indentation, but stay as they
// are inside the text.
test.each<[rows: string, ...Partial<QuoteLine>[]]>([
  ["1. Filler strip (no SKU): 1 × 12.00", { name: "Filler strip", sku: "", unit: "", rate: dec("12") }],
  ["1. B30: 1.5e1 linear ft × Not provided", { name: "B30", sku: "B30", unit: "linear ft", quantity: dec("15") }],
  ['2 × "A @ B" @ $1,234.50\n\n\n3 × B24 = $5', { name: "A @ B", rate: dec("1234.5") }, { sku: "B24", rate: null }],
  ["1 × B30\n One\n\n\t\tTwo\n     Three\n\n2 × B24", { description: "One\n\n\tTwo\n  Three" }, { description: "" }],
  ["1 × B30\n\u00a0\u00a0\u00a030\u00a0in", { description: "30\u00a0in" }],
])("the items %j are read", (rows, ...lines) => expect(parseQuoteText(withItems(rows)).lines).toMatchObject(lines));

test("only the lines of Copy simple are still without their units", () => {
  const { lines, linesWithoutUnits } = parseQuoteText(withItems("1 × B30\n1 × B30"));
  // Both items are identical, so only their IDs can tell them apart. That is why the IDs must
  // differ.
  expect(linesWithoutUnits).toEqual(lines.map(line => line.sourceItemID));
  expect(new Set(linesWithoutUnits).size).toBe(2);
  expect(parseQuoteText(withItems("1. B30: 1 × 5")).linesWithoutUnits).toEqual([]);
});

test.each([
  ["", NOT_A_QUOTE],
  ["Quotation\n\nTotal: 0", NOT_A_QUOTE],
  ["Quote for \n\nTotal: 0", NOT_A_QUOTE],
  [
    withHeading("Location: Dock\nPhone: 555 "),
    "Line 3, “Phone: 555”, isn't part of a quote's heading. Leave a blank line before the items.",
  ],
  [withItems("1 × B30\n24 × 34.5 × 30 in"), `Item 2, “24 × 34.5 × 30 in”, ${NEEDS}`],
  [withItems("1. B30: 1 × 5\n2 × B24"), `Item 2, “2 × B24”, ${BROKEN}`],
  [withTotals("Subtotal: $5.00"), `Item 1, “1 × B30”, ${BROKEN}`],
  ["Quote\n\n1 × B30\n\nTotal: 0\n\nSam", "There is more text below the quote's Total line. Remove that first."],
  ["Quote\n\n1 × B30", "The quote is missing its totals, such as its Total line."],
  ["Quote\n\n1 × B30\nTotal: 0", "Leave a blank line before the quote's totals."],
  ["Quote\n\nShipping: 0.00", "The quote's totals end without its Total line. Copy the whole quote, including Total."],
  [withItems("  1 × B30"), `Item 1, “1 × B30”, ${NEEDS}`],
  [withItems("1 × B30\nMaple"), `Item 2, “Maple”, ${NEEDS}`],
  [withItems('1 × "B30" oak'), `Item 1, “1 × "B30" oak”, ${NEEDS}`],
  [withItems("1. B30: 1 pcs × 2 × 3"), `Item 1, “1. B30: 1 pcs × 2 × 3”, ${NEEDS}`],
  [withItems("x".repeat(500)), `Item 1, “${"x".repeat(120)}…”, ${NEEDS}`],
  [withTotals("Tax: 0\nTax (City, 1%): 0"), "The quote has more than one Tax line."],
  ["Quote\n\nTotal: 5\nEstimated total: 5", "The quote has more than one Estimated total line."],
  [withTotals("Discount: 100.01%"), "Invalid discount."],
  [withTotals("Tax: Exempt ( )"), "The tax exemption code is missing."],
  [withTotals("Tax (Sales tax, 6.25): $5.00"), "The tax percentage is missing or invalid."],
  [withTotals("Tax (Sales tax): $5.00"), "The Tax: line is missing or incomplete."],
  [withTotals("Tax: $1.00"), "A tax amount needs the tax name and percentage from Copy text."],
  [withItems("1. A: 1 × 1\n3. B: 1 × 1"), "Items must be numbered in order, starting at 1. Expected item 2."],
  [withItems('1 × " " @ 5'), "Item 1 needs a name."],
  [withItems("0.0 × B30"), "Item 1 quantity must be greater than zero."],
  ["Quote\nCurrency: CAD\n\nSubtotal: $5.00\nTotal: 5", "Subtotal must use the quote's CAD currency."],
  ["Quote\n\n1 × B30 @ EUR 5\n\nTotal: $5", "Item 1 rate must use the quote's USD currency."],
  [legacyWith("Quote", "Quote for Acme"), NOT_A_QUOTE],
  [LEGACY.split("\n").slice(0, 7).join("\n"), NOT_A_QUOTE],
  [legacyWith("Customer", "Client"), "The Customer: line is missing or incomplete."],
  [legacyWith("Estimated total", "Total"), "The Estimated total: line is missing or incomplete."],
  [legacyWith("Items:\n", ""), "The quote is missing its Items section."],
  [legacyWith("\nShipping: USD 25.00", ""), "The quote is missing its complete totals section."],
  [
    legacyWith("door", "door\n2. B24 | Qty 1 | Rate USD 5.00"),
    "Item 2 is incomplete. Keep its name, quantity, rate, and line total.",
  ],
  [
    legacyWith("   Maple", "  Maple"),
    "Item 1's description or the following item is malformed. Paste the complete copied text.",
  ],
  [legacyWith("Rate USD", "Rate usd"), "Item 1 rate must use the quote's USD currency."],
])("%j is refused", (text, detail) => expect(refusalOf(text)).toBe(detail));

// Each entry puts a number where one field is read. Shipping appears twice because the legacy form
// has its own reader.
describe.each<[field: string, text: (number: string) => string]>([
  ["Item 1 quantity", number => withItems(`1. B30: ${number} × 5`)],
  ["Item 1 rate", number => withItems(`1 × B30 @ $${number}`)],
  ["Item 1 line total", number => withItems(`1 × B30 @ 5 = ${number}`)],
  ["Discount", number => withTotals(`Discount: ${number}%`)],
  ["Tax percentage", number => withTotals(`Tax (City, ${number}%): 0`)],
  ["Shipping", number => withTotals(`Shipping: ${number}`)],
  ["Shipping", number => legacyWith("25.00", number)],
])("as %s", (field, text) => {
  test("what is no plain number of zero or more, or can't be kept, is refused", () => {
    // Covers values too large or too small to keep, an exponent that is itself 350 digits long,
    // and commas that don't separate thousands properly. "1,000.50" is read elsewhere, but
    // "1,00.00" and "0,125" are not.
    for (const number of [
      "1e999",
      "1e-999",
      `1e${"9".repeat(350)}`,
      "9".repeat(200),
      "-5",
      ".5",
      "5.",
      "1,00.00",
      "0,125",
    ]) {
      expect(refusalOf(text(number)), number).toBe(`${field} must be a number of zero or greater.`);
    }
  });
});

test.each([COPIED, LEGACY])("a text that is cut anywhere before its total is refused: %#", text => {
  // Finds the colon of the total's row, the last one in both texts. The longest piece tested ends
  // right after "Total: ", without an amount. Later cuts can't be told from a complete quote,
  // because the total isn't compared with the items: the texts above say "Total: 0" and are read.
  const total = text.lastIndexOf(": ");
  for (let end = 0; end <= total + 2; end += 1) expect(refusalOf(text.slice(0, end))).not.toBeNull();
});

/** Repeats `piece` up to 4 million characters, just under the limit for imported text. */
const flood = (piece: string) => piece.repeat(4_000_000 / piece.length);

// The floods of 4,000,000 characters stay below the limit of 4,194,304, so the length check lets
// them through and the later steps must cope with them. They repeat the separators of each form,
// where a pattern that backtracks would take far too long. The 2,001 items are far fewer than
// 50,000 rows, so their refusal has to come from a limit on items.
test.each<[what: string, text: () => string, detail?: string]>([
  ["too many characters", () => withItems(`1 × ${"x".repeat(5_000_000)}`), TOO_LONG],
  ["too many rows", () => withItems(flood("\n")), TOO_LONG],
  ["too many items", () => withItems("1 × B30\n".repeat(2_001)), TOO_LONG],
  ["a customer as long as a book", () => `Quote for ${flood("Ann ")}\n\n1 × B30\n\nTotal: $5`, "Shorten it to 500"],
  ["spaces in the title", () => `Quote${flood(" ")}x`],
  ["a long currency", () => `Quote\nCurrency: ${flood("é")}\n\nTotal: $5`],
  ["the signs of Copy text", () => withItems(`1. ${flood(': 1 "a" × = ')}x`)],
  ["the signs of Copy simple", () => withItems(`1 × ${flood("a @ = ")}x`)],
  ["the signs of a legacy item", () => withItems(`1. ${flood("a | Qty 1 | Rate 1 | Line total ")}x`)],
  ["the signs of a tax", () => withTotals(`Tax (${flood("a, ): ")}x`)],
  ["quotation marks", () => withItems(`1. a: 1 ${flood('""')}" × 5`)],
  ["digits", () => withItems(`${flood("1")} × B30`)],
  ["thousands", () => withTotals(`Shipping: 1${flood(",000")}x`)],
  ["a long legacy amount", () => legacyWith("total USD 686", `total USD 1${flood(",000")}`)],
])("a text with %s is refused at once, in a sentence", (_, make, detail) => {
  // The table holds functions, so a huge text exists only while its own test runs. It is made
  // before the clock starts, so only the parser is timed.
  const text = make();
  const start = processorTime();
  const refusal = refusalOf(text);
  expect(processorTime() - start).toBeLessThan(2_000);
  // Without a `detail`, a single row of 10 to 250 characters will do. This also fails if the text
  // was read, since `refusal` is null then, or if the message repeats the flood.
  expect(refusal).toMatch(detail ?? /^.{10,250}$/);
});
