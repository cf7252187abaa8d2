/*
 * Checks the Books list and rate reads against a source that answers from memory. Some tests use a
 * set of sample records, so filters and order are tried as well; the others give fixed answers, to
 * reach paging, gaps and refusals. Reads of lists return converted records, while a rate read
 * returns a decimal or null.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../../testing/service/memoryService";
import { showroom, ZohoRecords, zohoItem } from "../../../testing/service/zoho/zoho";
import { Books, booksItemID, PRICE_LIST_IDS } from "../../../testing/service/zoho/zohoBooks";
import { zohoAt, zohoWith } from "../../../testing/service/zohoSource";
import { dec } from "../../values/decimal";
import {
  booksItems,
  booksLocations,
  booksPriceListRate,
  booksPriceLists,
  booksTaxExemptions,
  booksTaxes,
} from "./booksReads";

const names = (records: readonly { readonly name: string }[]) => records.map(({ name }) => name);

test("the choices are read whole: items and price lists that can be used, and all of the others", async () => {
  const zoho = showroom();
  zoho.change("4001", { status: "inactive" });
  const source = zohoAt(new MemoryService(zoho));
  const items = await booksItems(source);
  // The next check takes its expected IDs from the same sample records, so without this minimum it
  // would also pass if both lists were short.
  expect(items.length).toBeGreaterThan(200);
  // Only the first sample item is left out, so item 4001, made inactive above, must stay first in
  // the records. The comparison also covers the order.
  expect(items.map(({ id }) => id)).toEqual(
    zoho
      .of(Books)
      .items.slice(1)
      .map(item => item.item_id),
  );
  // Only price lists are filtered after the read, by status and by sales type. The lists below
  // come back unfiltered.
  expect(names(await booksPriceLists(source))).toEqual(["Trade", "Canadian dealers"]);
  expect(names(await booksTaxes(source))).toEqual(["MA Sales Tax", "Ohio Sales Tax", "Ohio Sales Tax 2019"]);
  expect(names(await booksLocations(source))).toEqual(["Foundry Road warehouse", "Columbus Office", "Dayton Outlet"]);
  expect(await booksTaxExemptions(source)).toMatchObject([{ code: "RESALE" }, { code: "NONPROFIT" }]);
});

// The first page holds two rows, which equals `per_page`, so it counts as full and another page is
// requested even without `has_more_page`.
test.each([
  { what: "in a list", page_context: [{ has_more_page: "true" }] },
  { what: "only by the size of its pages", page_context: { per_page: 2 } },
])("a list goes on when Books says so $what, and a row that comes twice counts once", async ({ page_context }) => {
  // The ID 2 comes once as text and once as a number. Both become the text "2", so the second row
  // is recognized as a repeat and the result has three taxes, not four.
  const pages = [
    { taxes: [{ tax_id: "1" }, { tax_id: "2" }], page_context },
    { taxes: [{ tax_id: 2 }, { tax_id: "3" }] },
  ];
  const taxes = await booksTaxes(zohoWith((_, page) => pages[page - 1]));
  expect(taxes.map(({ id }) => id)).toEqual(["1", "2", "3"]);
});

// The price list case gives the same page to each request and says that more follow, so the read
// must give up by itself. Locations are read without pages, so their missing ID is noticed by the
// record conversion, whose message starts with "Zoho returned" instead of "Zoho Books returned".
test.each([
  { read: booksTaxes, answer: { taxes: "none" }, said: "Zoho Books returned an incomplete taxes list." },
  { read: booksItems, answer: { items: [{ item_id: "1a" }] }, said: "Zoho Books returned items without a valid ID." },
  {
    read: booksPriceLists,
    answer: { pricebooks: [{ pricebook_id: "1" }], page_context: { has_more_page: true } },
    said: "Zoho Books price lists pagination did not finish.",
  },
  { read: booksTaxExemptions, answer: {}, said: "Zoho Books returned an incomplete tax exemptions list." },
  { read: booksLocations, answer: { locations: [{}] }, said: "Zoho returned a Books location without a valid ID." },
])("a list is refused: $said", ({ read, answer, said }) => expect(read(zohoWith(() => answer))).rejects.toThrow(said));

// The lower rate starts at exactly 10, so a quantity of 9.99999 must reach Books without being
// rounded. Item 2 exists and item 3 doesn't, yet both give null.
test.each([
  { id: "1", quantity: "9.99999", rate: "170.1" },
  { id: "1", quantity: "10", rate: "151.2" },
  { id: "2", quantity: "1", rate: "null" },
  { id: "3", quantity: "1", rate: "null" },
])("Books prices $quantity of item $id at $rate", async ({ id, quantity, rate }) => {
  const source = zohoAt(new MemoryService(new ZohoRecords([zohoItem("1", "B30_WS", 1), zohoItem("2", "TK8_WS", 1)])));
  // The template turns a decimal or null into text, so one column of the table can hold both.
  expect(`${await booksPriceListRate(source, PRICE_LIST_IDS.trade, booksItemID(id), dec(quantity))}`).toBe(rate);
});

// Zero must not be mistaken for a missing rate: only an absent or empty `pricebook_rate` gives
// null.
test("a rate of zero is a rate", async () => {
  const source = zohoWith(() => ({ items: [{ item_id: "1", pricebook_rate: 0 }] }));
  expect(`${await booksPriceListRate(source, "7", "1", dec("1"))}`).toBe("0");
});

// Two rows are refused even if both have the right ID, because one item was asked for. In the last
// two cases the empty answer would give null, so the error shows that the arguments are checked
// first.
test.each([
  { items: undefined, said: "did not return price-list rates" },
  { items: [{ item_id: "2", pricebook_rate: 5 }], said: "about a different item" },
  { items: [{ item_id: "1" }, { item_id: "1" }], said: "about a different item" },
  { items: [{ item_id: "1", pricebook_rate: "-1.00" }], said: "a price-list rate Tessan can't read" },
  { items: [{ item_id: "1", pricebook_rate: "5%" }], said: "a price-list rate Tessan can't read" },
  { items: [], quantity: "0", said: "needs a valid Books item and quantity" },
  { items: [], itemID: "1,2", said: "needs a valid Books item and quantity" },
])("a rate is refused for $items: $said", async ({ items, itemID = "1", quantity = "1", said }) => {
  const source = zohoWith(() => ({ items }));
  await expect(booksPriceListRate(source, "7", itemID, dec(quantity))).rejects.toThrow(said);
});
