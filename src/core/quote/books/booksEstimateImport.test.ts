/*
 * Checks how an estimate from Books is turned into a draft that can be edited, and when it is
 * refused. Most cases change a few fields of one small valid estimate, `ESTIMATE`, and look at the
 * draft or the error that results. The importer recalculates lines, tax and total and compares
 * them with the figures from Books, so a changed price usually needs a changed total too. Small
 * rounding differences are accepted, while rules that the draft can't express are refused.
 */
import { expect, test } from "vitest";
import { discount, line, quoteCustomer, tax } from "../../../testing/records/quotes";
import { dec } from "../../values/decimal";
import { JSONNumber, type JSONObject } from "../../values/json";
import { makeDraft } from "../quoteDraft";
import { booksEstimateImport } from "./booksEstimateImport";

/**
 * The figures agree: 2 × 10.00 = 20. The rate is text and the others are numbers, and both forms
 * must be read.
 */
const ROW = {
  item_id: "201",
  name: "Base cabinet",
  sku: "B30",
  unit: "pcs",
  quantity: 2,
  rate: "10.00",
  item_total: 20,
};
const ESTIMATE = { estimate_id: "5001", currency_code: "USD", customer_id: "601", total: 20, line_items: [ROW] };
/**
 * 6.25% of 20 is 1.25, hence the total of 21.25.
 */
const TAXED = { tax_id: "301", tax_percentage: 6.25, total: 21.25 };
const BEFORE_TAX = { discount_type: "entity_level", is_discount_before_tax: true };

/**
 * Replaces only the line items. The estimate's total stays 20, so a case with two rows usually
 * sets its own, such as 40, or 42.5 with tax.
 */
const rows = (...changes: readonly JSONObject[]) => ({ line_items: changes.map(change => ({ ...ROW, ...change })) });
const read = (changes: JSONObject) => booksEstimateImport({ ...ESTIMATE, ...changes });

test("an estimate becomes a draft that remembers it, without its deal", () => {
  const named = { estimate_number: "QT-000123", customer_name: "Acme Kitchens", currency_code: " USD " };
  const others = { tax_authority_id: "9", zcrm_potential_id: "55", reference_number: "PO 4471", status: "sent" };
  // The line's ID consists of the estimate's ID and the line's place, counted from 0. The currency
  // loses its spaces, and the tax gets a general name because the estimate gives none. The deal,
  // reference number and status are absent from the expected result, so carrying one over would
  // fail here.
  expect(read({ ...TAXED, ...named, ...others })).toEqual({
    id: "5001",
    currencyCode: "USD",
    total: dec("21.25"),
    draft: makeDraft({
      lines: [line({ sourceItemID: "estimate-5001-0", quantity: dec("2"), rate: dec("10") })],
      customer: quoteCustomer({ status: "", taxAuthorityID: "9" }),
      tax: tax({ name: "Loaded quote tax", type: "", status: "", taxAuthorityID: "9" }),
      booksQuote: { id: "5001", number: "QT-000123" },
    }),
    sections: [],
    hasCustomerNotes: false,
  });
});

test.each<[string, JSONObject, object]>([
  [
    "fields that are empty or zero",
    {
      ...{ adjustment: "0.00", discount: "0%", discount_type: "item_level", pricebook_id: "", location_id: null },
      ...rows({ discount: 0, discount_amount: "", tax_id: "", tax_exemption_id: "", location_id: "" }),
    },
    { discount: null, priceList: null, location: null, tax: null, taxExemption: null, shippingCharge: dec("0") },
  ],
  [
    "a discount that Books has taken off the lines",
    { ...BEFORE_TAX, discount: "10.00%", total: 18, ...rows({ item_total: 18 }) },
    { discount: discount("10%") },
  ],
  [
    "an amount off",
    { ...BEFORE_TAX, is_discount_before_tax: "true", discount: new JSONNumber("5.0"), total: 15 },
    { discount: discount("5") },
  ],
  ["a line that is a cent off", rows({ item_total: 20.01 }), { lines: [{ rate: dec("10") }] }],
  ["a total that is a cent off for each line, and two more", { ...rows({}, {}), total: 40.04 }, { lines: [{}, {}] }],
  [
    "one tax, named by the estimate and by a line",
    { ...TAXED, ...rows({}, { tax_id: "301", tax_name: "MA", tax_percentage: "6.250" }), total: 42.5 },
    { tax: { id: "301", percentage: dec("6.25") } },
  ],
  ["an exemption", { tax_exemption_id: "401" }, { taxExemption: { id: "401", code: "Loaded quote exemption" } }],
  [
    "nameless records",
    { pricebook_id: "701", location_id: "501", ...rows({ location_id: "501" }) },
    { customer: { name: "Unnamed customer" }, priceList: { name: "Price list 701" }, location: { id: "501" } },
  ],
  [
    "a SKU in a description, which only a custom line has there",
    {
      ...rows({ item_id: "", sku: "", description: "SKU: X 1\r\nMaple" }, { sku: "", description: "SKU: X 1" }),
      total: 40,
    },
    {
      lines: [
        { booksItemID: null, sku: "X 1", description: "Maple" },
        { sku: "", description: "SKU: X 1" },
      ],
    },
  ],
])("an estimate with %s is loaded", (_what, changes, draft) => expect(read(changes).draft).toMatchObject(draft));

// Headers and subtotals must not count as priced lines. If the subtotal's 20 were added to the
// cabinet's 20, the sum would no longer fit the total of 20. A line with only a name counts as a
// header when it has no item and its quantity and rate are zero. `sections` tells the caller what
// was left out.
test.each<[string, readonly JSONObject[], readonly string[]]>([
  [
    "marked lines",
    [{ line_item_category: "header", name: "Kitchen" }, ROW, { line_item_category: "subtotal", item_total: 20 }],
    ["header", "subtotal"],
  ],
  ["a line that has only a name", [{ item_id: "", name: "Kitchen", quantity: 0, rate: "0.00" }, ROW], ["header"]],
  ["a name at the lines below", [{ ...ROW, header_name: "Kitchen" }], ["header"]],
])("an estimate with sections as %s is loaded without them, and names them", (_what, line_items, sections) => {
  const lines = [{ name: "Base cabinet", quantity: dec("2"), rate: dec("10") }];
  expect(read({ line_items })).toMatchObject({ sections, draft: { lines } });
});

// Totals are correct where possible, so that only the named problem can cause the refusal.
test.each<[string, JSONObject]>([
  ["an adjustment", { adjustment: -0.01 }],
  ["an unreadable adjustment", { adjustment: "n/a" }],
  ["tax in its rates", { is_inclusive_tax: "true" }],
  ["discounts by item", { ...BEFORE_TAX, discount: "10%", discount_type: "item_level", total: 18 }],
  ["a discount after tax", { ...BEFORE_TAX, discount: "10%", is_discount_before_tax: false, total: 18 }],
  ["an unreadable discount", { ...BEFORE_TAX, discount: "ten" }],
  ["more off than the items cost", { ...BEFORE_TAX, discount: 21, total: -1 }],
  ["unreadable shipping", { shipping_charge: null }],
  ["negative shipping", { shipping_charge: -1, total: 19 }],
  ["a negative rate", { ...rows({ rate: -10, item_total: -20 }), total: -20 }],
  ["a rate beyond all numbers", rows({ rate: new JSONNumber("1e999") })],
  ["a line that is two cents off", rows({ item_total: 20.02 })],
  ["a line's own discount", rows({ discount: "5%" })],
  ["a line's own amount off", rows({ discount_amount: 1 })],
  ["a tax and an exemption", { ...TAXED, tax_exemption_id: "401" }],
  ["a tax without a percentage", { tax_id: "301" }],
  ["an untaxed line among taxed ones", { ...TAXED, ...rows({}, { tax_id: null }), total: 42.5 }],
  ["two taxes", { ...TAXED, ...rows({}, { tax_id: "302" }), total: 42.5 }],
  ["one tax at two percentages", { ...TAXED, ...rows({}, { tax_percentage: 6.26 }), total: 42.5 }],
  ["two exemptions", { ...rows({ tax_exemption_id: "401" }, { tax_exemption_id: "402" }), total: 40 }],
  ["a total that is too far off", { ...rows({}, {}), total: 39.95 }],
  ["a tax that is too far off", { ...TAXED, tax_total: 1.29 }],
  ["rates whose fractions of a cent add up", { ...rows({ rate: 0.125, quantity: 160 }) }],
])("an estimate with %s is refused", (_what, changes) => {
  // Several cases lie just past a limit that a loaded estimate above still meets: a line two cents
  // off instead of one, or a total of 39.95 for two lines, five cents off instead of four. A tax
  // of 1.29 is four cents above the calculated 1.25. In the last case 160 × 0.125 is exactly 20,
  // so the totals agree and the rate itself is the problem: rounded to 0.13, the line would cost
  // 20.80.
  expect(() => read(changes)).toThrow(
    "This quote uses pricing or tax rules the editor cannot represent. The current quote was kept.",
  );
});

const MISSING = "The quote is missing its currency, total, or line items. The current quote was kept.";

// These faults have messages of their own, apart from the one about pricing rules. A null among
// the lines refuses the whole estimate instead of being skipped, since the quote would silently
// lose a line. The case with quantity 0 also sets both sums to 0, which leaves the quantity as its
// only fault. An item without a name is identified by its SKU.
test.each<[JSONObject, string]>([
  [{ estimate_id: "50x" }, "Zoho returned an estimate without a valid ID."],
  [{ currency_code: " " }, MISSING],
  [{ total: "" }, MISSING],
  [{ line_items: [] }, MISSING],
  [{ line_items: [ROW, null] }, MISSING],
  [{ customer_id: "" }, "Zoho returned the quote customer without a valid ID."],
  [{ ...TAXED, tax_id: "x" }, "Zoho returned a tax without a valid ID."],
  [{ tax_exemption_id: "x" }, "Zoho returned a tax exemption without a valid ID."],
  [{ pricebook_id: "abc" }, "Zoho returned a price list without a valid ID."],
  [{ location_id: "abc" }, "Zoho returned a location without a valid ID."],
  [rows({ item_id: "abc" }), "Zoho returned an item without a valid ID."],
  [
    { location_id: "501", ...rows({ location_id: "502" }) },
    "This quote has lines from another location than its own. The current quote was kept.",
  ],
  [
    { ...rows({ quantity: 0, item_total: 0 }), total: 0 },
    "B30 needs a quantity greater than zero. The current quote was kept.",
  ],
  [rows({ name: "" }), "The item named B30 needs a name. The current quote was kept."],
])("a broken estimate is refused: %j", (changes, said) => expect(() => read(changes)).toThrow(said));
