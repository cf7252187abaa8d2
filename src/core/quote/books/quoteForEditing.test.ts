/*
 * Tests that a quote loaded from Books becomes the same draft that was sent. Most of the work is
 * done by round trips through an in-memory Zoho service: `createEstimate` writes a quote and
 * `quoteForEditing` reads it, so the two must agree on every field and on the total. The last two
 * tests use canned answers to check which responses and IDs are refused.
 */
import { expect, test } from "vitest";
import { discount, exemption, line, location, priceList, quoteCustomer, tax } from "../../../testing/records/quotes";
import { company } from "../../../testing/service/company/company";
import { MemoryService } from "../../../testing/service/memoryService";
import { ZohoRecords, zohoItem } from "../../../testing/service/zoho/zoho";
import {
  booksItemID,
  EXEMPTION_IDS,
  LOCATION_IDS,
  PRICE_LIST_IDS,
  TAX_IDS,
} from "../../../testing/service/zoho/zohoBooks";
import { Contacts, zohoContact } from "../../../testing/service/zoho/zohoCustomers";
import { zohoAt, zohoWith } from "../../../testing/service/zohoSource";
import { readDocumentDetail, readDocuments } from "../../documents/documentReads";
import { dec } from "../../values/decimal";
import { Draft, makeDraft, type QuoteDraft } from "../quoteDraft";
import { createEstimate } from "./createEstimate";
import { quoteForEditing } from "./quoteForEditing";

/**
 * The second line of the description looks like an added SKU, but this line has an item in Books,
 * so the text must come back whole.
 */
const CABINET = line({ booksItemID: booksItemID("101"), description: "Maple\nSKU: as on the box", quantity: dec("2") });
/**
 * Its SKU travels inside the description and must be taken out again on loading. The amount is 2.5
 * × 4.55 = 11.375, which also ends in half a cent.
 */
const CUSTOM = line({ booksItemID: null, sku: "HINGE SC", rate: dec("4.55"), quantity: dec("2.5") });
// Customer and tax have only the fields that Books returns with a quote.
const DRAFT = makeDraft({
  customer: quoteCustomer({ status: "" }),
  lines: [CABINET],
  tax: tax({ id: TAX_IDS.massachusetts, type: "", status: "" }),
});

// Each case overrides fields of `DRAFT`. Among the custom lines, one description starts with
// "SKU:" itself, so only the SKU that was added on sending may be removed.
test.each<[string, Partial<QuoteDraft>]>([
  ["a tax that ends in half a cent", {}],
  ["no tax", { tax: null }],
  ["an exemption", { taxExemption: exemption({ id: EXEMPTION_IDS.resale, type: "" }) }],
  ["a percentage off and shipping", { discount: discount("12.5%"), shippingCharge: dec("149.99") }],
  ["an amount off", { discount: discount("40.01") }],
  ["everything off", { discount: discount("100%") }],
  [
    "custom lines",
    {
      lines: [
        CUSTOM,
        CABINET,
        { ...CUSTOM, description: "SKU: the maker's\n\nSoft close" },
        { ...CUSTOM, sku: "", description: "Second floor", rate: dec("0") },
      ],
    },
  ],
  [
    "a price list and a location",
    {
      priceList: priceList({ id: PRICE_LIST_IDS.trade, name: "Trade" }),
      location: location({ id: LOCATION_IDS.office, name: "Columbus Office", status: "", type: "", isPrimary: null }),
    },
  ],
  ["a design", { designLink: { id: "k7Qe2", name: "Smith kitchen", cloud: true } }],
])("a quote with %s comes back from Books as it went", async (_what, changes) => {
  const zoho = new ZohoRecords([zohoItem("101", "B30", 5)]);
  zoho.of(Contacts).all = [zohoContact("601", "Acme Kitchens")];
  const source = zohoAt(new MemoryService(zoho));
  const sent = makeDraft({ ...DRAFT, ...changes });
  const { id, number } = await createEstimate(source, sent);
  const { draft } = await quoteForEditing(source, id);
  // Loaded lines get IDs from the quote's ID and their place, such as "estimate-41-0" for the
  // first line of quote 41. They differ even where the sent lines share an ID, as the copies of
  // `CUSTOM` do.
  const lines = sent.lines.map((each, place) => ({ ...each, sourceItemID: `estimate-${id}-${place}` }));
  expect(draft).toEqual({ ...sent, lines, booksQuote: { id, number } });
  // The draft's total is calculated by the app, the other one is read from the service, so a
  // difference in rounding shows up here.
  expect(Draft.total(draft)).toEqual((await readDocumentDetail(source, "quotes", id)).total);
});

test("the company's quotes load at their totals, and can be created again", async () => {
  const source = zohoAt(new MemoryService(company()));
  const rows = await readDocuments(source, "quotes");
  const loaded = await Promise.all(rows.map(({ id }) => quoteForEditing(source, id)));
  // `Promise.all` keeps the order of the rows, so each total is compared with that of its own
  // quote.
  expect(loaded.map(({ draft }) => Draft.total(draft))).toEqual(rows.map(({ total }) => total));
  // Picks a quote with a custom line, so that such lines are also created from a loaded draft.
  const mixed = loaded.find(({ draft }) => draft.lines.some(({ booksItemID }) => booksItemID === null));
  const again = await createEstimate(source, mixed?.draft ?? makeDraft());
  const { draft } = await quoteForEditing(source, again.id);
  // Line IDs contain the quote's ID, so they are left out when the copy is compared with the first
  // quote.
  expect(draft.lines).toMatchObject(mixed?.draft.lines.map(({ sourceItemID, ...rest }) => rest) ?? []);
});

// An answer without a quote and one with another quote's ID lead to the same error.
test.each([{}, { estimate: { estimate_id: "42" } }])("%j is not the quote that was asked for", async answer => {
  const source = zohoWith(() => answer);
  await expect(quoteForEditing(source, "41")).rejects.toThrow(
    "Zoho did not return the requested quote. The current quote was kept.",
  );
});

test("an ID that could change the path is never sent", async () => {
  const source = zohoWith(() => ({}));
  await expect(quoteForEditing(source, "41/email")).rejects.toThrow("Invalid Zoho quote or organization ID.");
  // The ID is checked before the first request, so nothing may have been asked.
  expect(source.asked).toEqual([]);
});
