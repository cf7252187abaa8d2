/*
 * Runs the catalog and detail reads against a fake source that answers by path and page number.
 * The source records requested paths in `asked`, which lets tests check how many requests were
 * made and in which order. `atOnce` runs the merging steps to their end.
 */
import { expect, test } from "vitest";
import { item } from "../../testing/records/items";
import { zohoItem, zohoKit } from "../../testing/service/zoho/zoho";
import { zohoWith } from "../../testing/service/zohoSource";
import { atOnce } from "../http/steps";
import type { JSONObject } from "../values/json";
import { merging, readCatalog, readDetail } from "./catalogReads";
import { itemAvailable } from "./inventoryItem";

/**
 * Spread into a page to announce that another follows, whatever its number of rows.
 */
const MORE = { page_context: { has_more_page: "true" } };
const rows = (first: number, count: number) =>
  Array.from({ length: count }, (_, place) => zohoItem(String(first + place), "B30", 1));

// Item 5 is in the regular list but marked as a combo, so it counts as composite and is left out
// when those aren't wanted. Composite records replace 2 and 3 in place; the one for 3 is inactive,
// so 3 disappears. Item 6 is only in the composite list and goes last.
test.each([
  { includeComposite: true, catalog: ["1 regular", "2 composite", "5 composite", "6 composite"] },
  { includeComposite: false, catalog: ["1 regular", "2 regular", "3 regular"] },
])("with composite items $includeComposite the catalog is $catalog", async ({ includeComposite, catalog }) => {
  const source = zohoWith(() => ({
    items: [
      ...rows(1, 3),
      zohoItem("4", "OLD", 1, { status: "Inactive" }),
      zohoItem("5", "K", 1, { is_combo_product: true }),
    ],
    composite_items: [zohoKit("6", "C", []), zohoKit("2", "B", []), zohoKit("3", "GONE", [], { status: "inactive" })],
  }));
  const { items } = await readCatalog(source, includeComposite);
  expect(atOnce(items).map(({ id, kind }) => `${id} ${kind}`)).toEqual(catalog);
});

test("without word from Zoho a full page has another after it, and a row that comes twice counts once", async () => {
  // The pages have IDs 1 to 200 and 200 to 202. That makes 203 rows but 202 items, and the short
  // second page ends the list.
  const source = zohoWith((_, page) => ({ items: page === 1 ? rows(1, 200) : rows(200, 3) }));
  expect(atOnce((await readCatalog(source, false)).items)).toHaveLength(202);
});

test("merging keeps one record for an ID: the composite one, in the regular one's place", () => {
  const [a, b, c] = [item({ id: "a" }), item({ id: "b" }), item({ id: "c" })];
  const composite = item({ id: "b", kind: "composite" });
  expect(atOnce(merging([a, b], [composite, c]))).toEqual([a, composite, c]);
});

// A page that repeats known IDs ends the read at the second request. A list with a new ID on each
// page is given up after 1,000 requests.
test.each([
  { what: "has no rows", page: () => ({}), said: "incomplete item catalog", requests: 1 },
  { what: "has a row without an ID", page: () => ({ items: [{}] }), said: "without an ID", requests: 1 },
  { what: "repeats itself", page: () => ({ items: rows(1, 2), ...MORE }), said: "did not finish", requests: 2 },
  { what: "never ends", page: (at: number) => ({ items: rows(at, 1), ...MORE }), said: "not finish", requests: 1_000 },
])("a list that $what is refused", async ({ page, said, requests }) => {
  const source = zohoWith((_, number) => page(number));
  await expect(readCatalog(source, false)).rejects.toThrow(said);
  expect(source.asked).toHaveLength(requests);
});

// The first ID is refused before it becomes part of a request path. The second answer is an item
// without the `item` object around it, which is accepted only for composite items.
test.each([
  { id: "1/x", answer: {}, said: "Invalid Zoho item ID." },
  { id: "1", answer: zohoItem("1", "B30", 1), said: "Zoho did not return this item's details." },
  { id: "1", answer: { item: zohoItem("2", "B30", 1) }, said: "Zoho returned a different item." },
])("a detail is refused: $said", ({ id, answer, said }) =>
  expect(
    readDetail(
      zohoWith(() => answer),
      item({ id }),
    ),
  ).rejects.toThrow(said),
);

test("each tracked part of a kit is read once, and one that fails says why", async () => {
  const [box, hinge] = [zohoItem("1", "BOX", 1), zohoItem("2", "HINGE", 1)];
  const labour = zohoItem("3", "LABOUR", 1, { track_inventory: false });
  // The kit comes without an enclosing `composite_item` and without its combo type, which is then
  // taken from the listed item.
  const { combo_type: _, ...bare } = zohoKit("9", "KIT", [hinge, box, labour, box, { sku: "NO ID" }]);
  // HINGE has no answer here, so its read fails while the other parts are still read.
  const answers: Record<string, JSONObject> = {
    "compositeitems/9": bare,
    "items/1": { item: { item_id: "1", actual_available_stock: 7 } },
  };
  const source = zohoWith(path => answers[path]);
  const listed = item({ id: "9", kind: "composite", comboType: "assembly" });

  const kit = await readDetail(source, listed);
  expect(kit.comboType).toBe("assembly");
  // Parts keep the kit's order, and both BOX entries share one read. LABOUR isn't tracked, so it
  // keeps the stock that came with the kit.
  expect(
    kit.components?.map(({ item, stockError }) => [item.sku, `${itemAvailable(item, "physical")}`, stockError]),
  ).toEqual([
    ["HINGE", "null", "Zoho: Gone. (HTTP 404, code unknown)."],
    ["BOX", "7", null],
    ["LABOUR", "1", null],
    ["BOX", "7", null],
    ["NO ID", "null", "Invalid Zoho item ID."],
  ]);
  expect((await readDetail(source, listed, { components: false })).components).toBeNull();
  // The part without an ID fails before any request. The last entry is the second read of the kit,
  // which asks for no parts.
  expect(source.asked).toEqual(["compositeitems/9", "items/2", "items/1", "compositeitems/9"]);
});
