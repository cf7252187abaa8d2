/*
 * Checks the JSON body that a draft turns into before it is sent to Books. Each case starts from
 * one customer and one default line, overrides some fields of the draft, and names only the body
 * fields that then differ from a common base.
 */
import { expect, test } from "vitest";
import { discount, exemption, line, location, priceList, quoteCustomer, tax } from "../../../testing/records/quotes";
import { dec } from "../../values/decimal";
import { stringifyJSON } from "../../values/json";
import { makeDraft, type QuoteDraft } from "../quoteDraft";
import { createEstimatePayload } from "./estimatePayload";

const LINE = { item_id: "201", name: "Base cabinet", description: "", unit: "pcs", quantity: 1, rate: 189 };
const BODY = { customer_id: "601", line_items: [LINE], is_inclusive_tax: false, shipping_charge: 0 };
const BEFORE_TAX = { discount_type: "entity_level", is_discount_before_tax: true };

/**
 * A line without an item in Books must lack the `item_id` key altogether; a null there would fail
 * the comparison.
 */
const { item_id: _, ...CUSTOM_LINE } = LINE;
const two = [line(), line({ sourceItemID: "102", booksItemID: "202", description: "Maple", quantity: dec("2.5") })];
/**
 * The tax or exemption is repeated on each line and isn't set on the body. The quantity 2.5 stays
 * unrounded, unlike rates.
 */
const both = (treatment: object) => [
  { ...LINE, ...treatment },
  { ...LINE, item_id: "202", description: "Maple", quantity: 2.5, ...treatment },
];

test.each<[string, Partial<QuoteDraft>, object]>([
  ["nothing for what isn't chosen", {}, {}],
  ["the tax on every line", { lines: two, tax: tax() }, { line_items: both({ tax_id: "301" }) }],
  [
    "the exemption on every line",
    { lines: two, taxExemption: exemption() },
    { line_items: both({ tax_exemption_id: "401" }) },
  ],
  ["a percentage off before tax", { discount: discount("12.5%") }, { discount: "12.5%", ...BEFORE_TAX }],
  ["an amount off before tax", { discount: discount("40") }, { discount: "40", ...BEFORE_TAX }],
  [
    "the price list, the location and the deal",
    { priceList: priceList(), location: location(), crmDealID: "55" },
    { pricebook_id: "701", location_id: "501", zcrm_potential_id: "55" },
  ],
  [
    "the design as the reference, and nothing of the quote that was loaded",
    { designLink: { id: "k7Qe2", name: "Smith kitchen", cloud: true }, booksQuote: { id: "41", number: "QT-41" } },
    { reference_number: "Smith kitchen (Plandrel design k7Qe2)" },
  ],
  [
    "rates and shipping in the cents that were summed",
    { lines: [line({ rate: dec("10.004") })], shippingCharge: dec("24.995") },
    { line_items: [{ ...LINE, rate: 10 }], shipping_charge: 25 },
  ],
  [
    "a custom line's SKU in its description",
    { lines: [line({ booksItemID: null, description: "Maple" })] },
    { line_items: [{ ...CUSTOM_LINE, description: "SKU: B30\nMaple" }] },
  ],
  [
    "a custom line without a SKU as it is",
    { lines: [line({ booksItemID: null, sku: "" })] },
    { line_items: [CUSTOM_LINE] },
  ],
])("Books is sent %s", (_what, changes, fields) => {
  // `changes` comes last, so a case's own `lines` replace the default line instead of joining it.
  const payload = createEstimatePayload(makeDraft({ customer: quoteCustomer(), lines: [line()], ...changes }));
  // Going through text turns decimals into plain numbers, such as `dec("2.5")` into 2.5. The whole
  // body is compared, so an extra field fails the case too.
  expect(JSON.parse(stringifyJSON(payload))).toEqual({ ...BODY, ...fields });
});
