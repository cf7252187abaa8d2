/*
 * Checks how JSON rows become items: IDs and defaults, the order in which stock keys are tried,
 * locations, and the parts of composite items. The rows are small and often contradictory on
 * purpose, so that each result shows which key was preferred.
 */
import { expect, test } from "vitest";
import { available, item } from "../../testing/records/items";
import { dec } from "../values/decimal";
import { parseJSONObject } from "../values/json";
import { inventoryItem, stockValues } from "./itemReader";

test("a list row becomes an item", () => {
  // The ID is an unquoted number above 2^53, which a JavaScript number can't hold exactly, so
  // parsing must keep its digits. The empty `available_stock` must end up as null and not as zero.
  const row = parseJSONObject(
    `{ "item_id": 460000000000012345, "name": "Base", "sku": "B30", "description": "White", "rate": 189.10,
       "unit": "pcs", "status": "inactive", "track_inventory": "true", "available_stock": "" }`,
  );
  // `comboType` is missing from `catalogFields` because the row has no `combo_type`.
  expect(inventoryItem(row, "regular", 2000)).toEqual({
    ...item({ id: "460000000000012345", name: "Base", invoiceDescription: "White", rate: dec("189.1") }),
    status: "inactive",
    fetchedAt: 2000,
    catalogFields: ["name", "sku", "description", "rate", "unit", "tracksInventory", "status"],
  });
});

test("an item needs an ID and nothing else", () => {
  // `name` and `unit` count as present although they hold null and a space: the key decides, not
  // the value.
  expect(inventoryItem({ item_id: "5", name: null, unit: " " }, "regular", 1000)).toEqual({
    ...item({ id: "5", name: "Unnamed item", sku: "", rate: null, unit: "", tracksInventory: null }),
    catalogFields: ["name", "unit"],
  });
  for (const row of [{}, { item_id: "" }, { item_id: null, name: "Base" }]) {
    expect(() => inventoryItem(row, "regular", 1000)).toThrow(
      "Zoho returned an item without an ID. The previous catalog was kept.",
    );
  }
});

// In the second row, each 9 stands under a key that must lose to a more exact one. The accounting
// figure is the given 2 and not 4 − 3 = 1. In the last row, 10 on hand without a committed figure
// must not pass for 10 available.
test.each([
  { what: "nothing", row: {}, stock: {} },
  {
    what: "the exact names first",
    row: {
      actual_available_for_sale_stock: 1,
      actual_available_stock: 9,
      available_for_sale_stock: 2,
      physical_stock_on_hand: 3,
      actual_stock_on_hand: 9,
      available_stock: 9,
      stock_on_hand: 4,
      committed_stock: 3,
    },
    stock: { physicalAvailable: "1", accountingAvailable: "2", physicalOnHand: "3", accountingOnHand: "4" },
  },
  {
    what: "what isn't committed",
    row: { stock_on_hand: "10", committed_stock: "3" },
    stock: { accountingAvailable: "7", accountingOnHand: "10" },
  },
  {
    what: "no figure while the committed one is missing",
    row: { stock_on_hand: 10 },
    stock: { accountingOnHand: "10" },
  },
])("stockValues gives $what", ({ row, stock }) => {
  // Drops the figures that are null, so that each case lists only the known ones.
  const figures = Object.entries(stockValues(row)).flatMap(([name, value]) =>
    value ? [[name, value.toString()]] : [],
  );
  expect(Object.fromEntries(figures)).toEqual(stock);
});

const warehouses = [{ warehouse_id: "7", warehouse_name: "Old", warehouse_actual_available_stock: 1 }];

// The second row with ID 1 and the row without an ID are dropped. The numeric ID 2 becomes text
// and also replaces the empty name.
test.each([
  {
    what: "locations before warehouses, each once, named by their ID at least",
    row: {
      locations: [
        { location_id: "1", location_name: "Store", location_actual_available_stock: 2 },
        { location_id: "1", location_name: "Again" },
        { location_name: "Without an ID" },
        { location_id: 2, location_name: "" },
      ],
      warehouses,
    },
    locations: [
      { id: "1", name: "Store", stock: available("2") },
      { id: "2", name: "2", stock: available(null) },
    ],
  },
  {
    what: "warehouses when there are no locations",
    row: { locations: [], warehouses },
    locations: [{ id: "7", name: "Old", stock: available("1") }],
  },
])("an item has its $what", ({ row, locations }) =>
  expect(inventoryItem({ item_id: "5", ...row }, "regular", 1000).locations).toEqual(locations),
);

test("a composite item lists its components, each under an ID of its own", () => {
  // The first part has a `composite_item_id` and parts of its own, but must still be read as item
  // 5 without components, because nesting ends after one level. The fifth has no ID, so its
  // position, 4, makes one up.
  const mapped_items = [
    { line_item_id: "9", item_id: "5", quantity: 2, composite_item_id: "77", mapped_items: [{ item_id: "6" }] },
    { line_item_id: "9", item_id: "5", is_combo_product: true },
    { item_id: "5" },
    { item_id: "5" },
    { item_id: "", name: "Hinge" },
  ];
  const row = { composite_item_id: "77", item_id: "5", mapped_items };
  const kit = inventoryItem(row, "composite", 1000, true);
  expect(kit).toMatchObject({ id: "77", kind: "composite", isDetail: true });
  // Repeated line IDs are numbered, as in 9:1 and 9:2. Rows without a line ID are numbered by
  // their item ID instead.
  expect(kit.components?.map(({ id }) => id)).toEqual(["9:1", "9:2", "5:1", "5:2", "unknown-component-4:1"]);
  expect(kit.components?.[0]).toMatchObject({
    item: { id: "5", kind: "regular", components: null, isDetail: false },
    quantity: dec("2"),
    stockError: null,
  });
  expect(kit.components?.[4]).toMatchObject({
    item: { id: "unknown-component-4", name: "Hinge" },
    quantity: null,
    stockError: "Zoho did not provide a valid component item ID.",
  });
  // The parts are ignored for a regular item, unless the row itself says that it is a combo
  // product.
  expect(inventoryItem(row, "regular", 1000).components).toBeNull();
  expect(inventoryItem({ ...row, is_combo_product: true }, "regular", 1000).components).toHaveLength(5);
});
