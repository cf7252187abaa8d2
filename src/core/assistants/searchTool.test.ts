/*
 * Runs searchTool on a small catalog in which one cabinet has a single assembled version, one has
 * none and one has two with the same SKU. The cases cover the result's fields, the fallback that
 * reads a query as a list, and the sentences for invalid arguments.
 */
import { expect, test } from "vitest";
import { cabinet, cabinets } from "../../testing/records/cabinets";
import { quotingCatalog } from "../../testing/records/quotingCatalog";
import { dec } from "../values/decimal";
import type { JSONObject } from "../values/json";
import { searchTool } from "./searchTool";

/**
 * The emoji takes two UTF-16 units, so this description has 501. A cut at 500 would split the
 * emoji, which is why 499 letters are expected back.
 */
const catalog = quotingCatalog([
  cabinet("B30_WS", { rate: null, invoiceDescription: `${"a".repeat(499)}😀` }),
  cabinet("B30_WSx", { rate: dec("234.5") }),
  ...cabinets("B36_WS", "W3030_WS"),
  ...["first", "second"].map(id => cabinet("W3030_WSx", { id })),
]);
const search = (given: JSONObject) => searchTool(given, catalog).items;
const skus = (given: JSONObject) => search(given).map(({ sku }) => sku);

test("an item has its price and its assembled version beside it", () => {
  expect(search({ query: " b30 " })).toEqual([
    {
      sku: "B30_WS",
      name: "30 Base Cabinet",
      description: "a".repeat(499),
      unit: "pcs",
      unitPrice: null,
      assembledSKU: "B30_WSx",
      assembledUnitPrice: "234.50",
    },
  ]);
  // With two versions under one SKU there is no single price to give, so assembledUnitPrice is
  // null and both are listed.
  const version = { sku: "W3030_WSx", name: "30 x 30 Wall Cabinet", unitPrice: "189.00" };
  const several = { assembledSKU: "W3030_WSx", assembledUnitPrice: null, assembledVersions: [version, version] };
  expect(search({ query: "w3030" })).toMatchObject([several]);
  expect(search({ query: "b36" })).toMatchObject([{ assembledSKU: null, assembledUnitPrice: null }]);
});

test("what no search finds is read as a list's lines, each item once", () => {
  expect(skus({ query: "2 x B36, 1 x B30, 3 x B36" })).toEqual(["B36_WS", "B30_WS"]);
  // The limit may arrive as numeric text.
  expect(skus({ query: "2 x B36, 1 x B30", limit: "1" })).toEqual(["B36_WS"]);
});

// The value 2.5 lies within 1 to 50, so it gets past the bounds and fails on the whole-number
// check.
test.each([
  { given: { query: " " }, said: "query is required." },
  { given: { query: 30 }, said: "query must be text." },
  { given: { query: "b", limit: 2.5 }, said: "limit must be a whole number." },
  { given: { query: "b", limit: 0 }, said: "limit must be at least 1." },
  { given: { query: "b", limit: 51 }, said: "limit must be at most 50." },
  { given: { query: "b", limit: "many" }, said: "limit must be a number." },
])("$said", ({ given, said }) => expect(() => search(given)).toThrow(said));
