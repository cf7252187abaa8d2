/*
 * Checks how an item's available stock is derived from its own figure or its locations, and how
 * status and type texts are interpreted.
 */
import { expect, test } from "vitest";
import { available, item } from "../../testing/records/items";
import { itemAvailable, itemIsActive, itemTypeLabel, type StockValues } from "./inventoryItem";

/**
 * Numbers the locations from 0, so that each has its own ID.
 */
const at = (...stocks: readonly StockValues[]) => stocks.map((stock, id) => ({ id: `${id}`, name: "Store", stock }));

// A known zero must win over the locations' 2. In the third row the second location has only an
// accounting figure, so the physical sum is unknown rather than 2.
test.each([
  { what: "the item's own figure", stock: available("0"), locations: at(available("2")), figure: "0" },
  { what: "the sum of the locations'", locations: at(available("2"), available("3.5")), figure: "5.5" },
  { what: "unknown while a location's is", locations: at(available("2"), available(null, "3")), figure: undefined },
  { what: "unknown without any", locations: [], figure: undefined },
])("what is available is $what", ({ stock = available(null), locations, figure }) =>
  expect(itemAvailable(item({ stock, locations }), "physical")?.toString()).toBe(figure),
);

// Only "inactive" makes an item inactive; any other status counts as active.
test("Zoho's words count in any letter case", () => {
  expect(itemIsActive(item({ status: "Inactive" }))).toBe(false);
  expect(itemIsActive(item({ status: "confirmation_pending" }))).toBe(true);
  const labels = ["KIT", "Assembly", ""].map(comboType => itemTypeLabel(item({ kind: "composite", comboType })));
  expect(labels).toEqual(["Kit", "Assembly", "Composite"]);
});
