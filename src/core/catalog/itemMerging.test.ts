/*
 * Checks how a newer read of an item is combined with an earlier one: which stock figures and
 * catalog fields survive, and which read time they carry. Most tests share `earlier`, read at
 * 1000, and `later`, read at 2000, whose locations overlap only in store 2.
 */
import { expect, test } from "vitest";
import { available, item } from "../../testing/records/items";
import { dec } from "../values/decimal";
import { itemAvailable, type StockValues } from "./inventoryItem";
import { keepingCatalogFields, keepingStock, mergingStock } from "./itemMerging";

const store = (id: string, stock: StockValues) => ({ id, name: `Store ${id}`, stock });
const earlier = item({
  fetchedAt: 1000,
  locations: [store("2", available("5", "6")), store("3", available("7", "8"))],
});
const later = item({
  fetchedAt: 2000,
  stock: available("1"),
  locations: [store("1", available("1")), store("2", available("0"))],
});

test("a basis that is kept keeps its figures, its sum and its time", () => {
  const merged = mergingStock(later, earlier, ["accounting"], "physical");
  expect(merged).toMatchObject({ fetchedAt: 2000, stockReadAt: { physical: 2000, accounting: 1000 } });
  // The accounting figure is the earlier locations' 6 + 8. It has to be stored with the item,
  // because store 1 has no accounting figure and the merged locations can't be summed.
  expect(merged.stock).toEqual(available("1", "14"));
  expect(merged.locations).toEqual([
    store("1", available("1", null)),
    store("2", available("0", "6")),
    store("3", available(null, "8")),
  ]);

  // Merges a second time, now keeping physical stock read at 500. The accounting time must still
  // be 1000, taken from the first merge and not from its `fetchedAt` of 2000.
  const newest = mergingStock(
    { ...merged, name: "New" },
    item({ fetchedAt: 500, stock: available("9") }),
    ["physical"],
    "physical",
  );
  expect(newest).toMatchObject({ name: "New", fetchedAt: 500, stockReadAt: { physical: 500, accounting: 1000 } });
});

test("with both bases kept, the stock is the earlier read's", () => {
  const merged = mergingStock(later, earlier, ["physical", "accounting"], "physical");
  // Both times are 1000, so `fetchedAt` alone is enough and `stockReadAt` is left out.
  expect(merged).toEqual({ ...later, stock: earlier.stock, locations: earlier.locations, fetchedAt: 1000 });
});

test.each([
  { what: "a composite item keeps the figure that Zoho left out", kind: "composite", physical: "12" },
  { what: "a regular item doesn't", kind: "regular", physical: undefined },
] as const)("$what", ({ kind, physical }) => {
  // The physical 12 is the sum 5 + 7 of the earlier locations. The accounting zero is a known
  // figure, so it isn't replaced by 14.
  const kept = keepingStock(item({ kind, stock: available(null, "0") }), earlier, "physical");
  expect(itemAvailable(kept, "physical")?.toString()).toBe(physical);
  expect(itemAvailable(kept, "accounting")?.toString()).toBe("0");
});

test("a field that the answer didn't have stays as it was", () => {
  const before = item({ name: "Base", invoiceDescription: "White", rate: dec("5"), tracksInventory: true });
  const answer = item({ name: "Unnamed item", invoiceDescription: "", rate: null, tracksInventory: null });
  // The name and the tracking flag were in the answer, so they are taken over even as a
  // placeholder and null.
  expect(keepingCatalogFields({ ...answer, catalogFields: ["name", "tracksInventory"] }, before)).toEqual({
    ...before,
    name: "Unnamed item",
    tracksInventory: null,
    catalogFields: ["name", "tracksInventory"],
  });
  expect(keepingCatalogFields(answer, before)).toEqual(answer);
});
