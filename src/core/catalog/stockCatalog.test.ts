/*
 * Checks how the stock catalog finds items and adds up what can be sold. Each test builds a small
 * catalog from made-up items, then asks it with a map of individually read items, which is empty
 * unless the test is about such reads. Figures are compared as text, and an unknown one shows up
 * as undefined, because optional chaining turns null into that.
 */
import { expect, test } from "vitest";
import { item } from "../../testing/records/items";
import { dec } from "../values/decimal";
import type { InventoryItem } from "./inventoryItem";
import { QuoteStockCatalog } from "./stockCatalog";

/** Item with this stock available for sale. Null if unknown. */
function cabinet(sku: string, available: string | null, changes: Partial<InventoryItem> = {}): InventoryItem {
  const stock = { ...item().stock, physicalAvailable: available === null ? null : dec(available) };
  // The ID defaults to the SKU, so two items with the same SKU need different IDs in `changes`, or
  // the later one would replace the earlier one in the catalog's ID map.
  return item({ id: sku, sku, stock, ...changes });
}

const details = (...read: readonly InventoryItem[]) => new Map(read.map(each => [each.id, each]));

// With a counterpart, negative figures are left out of the sum: 6 and -2 give 6. Without one, the
// item's own figure is returned as it is, so -2 stays -2. A missing own figure counts as zero, but
// a missing figure of the counterpart makes the total unknown.
test.each([
  { what: "its own and the unassembled", own: "6", unassembled: ["18"], available: "24" },
  { what: "no oversold unassembled ones", own: "6", unassembled: ["-2"], available: "6" },
  { what: "no oversold ones of its own", own: "-2", unassembled: ["18"], available: "18" },
  { what: "none when both are sold out", own: "0", unassembled: ["0"], available: "0" },
  { what: "the unassembled when it has no figure", own: null, unassembled: ["18"], available: "18" },
  { what: "nothing known when the unassembled has no figure", own: "6", unassembled: [null], available: undefined },
  { what: "its own when it has no unassembled item", own: "-2", unassembled: [], available: "-2" },
  { what: "its own when two items could be the unassembled", own: "6", unassembled: ["1", "2"], available: "6" },
])("an assembled item counts $what", ({ own, unassembled, available }) => {
  const assembled = cabinet("B30_WSx", own);
  // Two entries here share the SKU B30_WS, which makes it ambiguous, so the catalog reports no
  // counterpart.
  const others = unassembled.map((figure, index) => cabinet("B30_WS", figure, { id: `${index}` }));
  const catalog = QuoteStockCatalog.of([assembled, ...others]);
  expect(catalog.availableForSale(assembled, "physical", new Map())?.toString()).toBe(available);
});

test("an item is found by its ID, else by a SKU that one active item has", () => {
  const catalog = QuoteStockCatalog.of([
    cabinet("B30_WS", "1", { id: "1" }),
    cabinet("B30_WS", "2", { id: "2", status: "inactive" }),
    cabinet("B36_WS", "3", { id: "3" }),
    cabinet("B36_WS", "4", { id: "4" }),
    cabinet("", "5", { id: "5" }),
  ]);
  const found = (id: string, sku: string) => catalog.itemFor(id, sku, new Map())?.id;
  // The ID wins even though item 2 is inactive and the SKU given belongs to others.
  expect(found("2", "B36_WS")).toBe("2");
  expect(found("9", "B30_WS")).toBe("1");
  expect(found("9", "B36_WS")).toBeUndefined();
  // Item 5 has an empty SKU, but empty SKUs are not indexed, so they match nothing.
  expect(found("9", "")).toBeUndefined();
});

test("figures that were read after the list count, also when the clock was set back between", () => {
  const [assembled, unassembled] = [cabinet("B30_WSx", "6"), cabinet("B30_WS", "18")];
  const catalog = QuoteStockCatalog.of([assembled, unassembled]);
  const available = (fetchedAt: number) =>
    catalog
      .availableForSale(assembled, "physical", details(cabinet("B30_WSx", "5"), cabinet("B30_WS", "10", { fetchedAt })))
      ?.toString();
  expect(available(unassembled.fetchedAt)).toBe("15");
  // An individual read replaces the list's version by ID without comparing times, so 5 + 10 counts
  // here too, not 6 + 18.
  expect(available(unassembled.fetchedAt - 1)).toBe("15");
});

test("the note on a missing figure names the item that has none", () => {
  const [assembled, unassembled] = [cabinet("B30_WSx", "6"), cabinet("B30_WS", null)];
  expect([
    QuoteStockCatalog.unknownNote(assembled, unassembled),
    QuoteStockCatalog.unknownNote(unassembled, null),
    QuoteStockCatalog.unknownNote(cabinet("", null), null),
  ]).toEqual([
    "Zoho did not provide saleable stock for B30_WS on this basis.",
    "Zoho did not provide saleable stock for B30_WS on this basis.",
    "Zoho did not provide saleable stock for this item on this basis.",
  ]);
});
