/*
 * Checks the copied text line by line, first for an assembled item that also counts its
 * unassembled counterpart, then for kits whose parts are tracked, untracked, unconfirmed or not
 * listed.
 */
import { expect, test } from "vitest";
import { available, item } from "../../testing/records/items";
import { dec } from "../values/decimal";
import type { InventoryItem } from "./inventoryItem";
import { itemCopySummary } from "./itemSummary";

/**
 * A part with 4 pairs available, 2 of which go into each kit.
 */
const component = (changes: Partial<InventoryItem>, stockError: string | null = null) => ({
  id: "1:1",
  item: item({ name: "Hinge", sku: "", unit: "pairs", stock: available("4"), ...changes }),
  quantity: dec("2"),
  stockError,
});

test("an assembled item's details name the item whose stock counts", () => {
  const assembled = item({ name: "Base", sku: "B30x", invoiceDescription: "White\nAssembled", rate: dec("1234.5") });
  // The 18 is passed in, and the SKU B30 comes from the default `item()`. The time is one second
  // after the epoch because test items are read at 1000 milliseconds.
  expect(itemCopySummary(assembled, "USD", 2, "physical", dec("18"), item())).toBe(
    `Base
SKU: B30x
Selling price: $1,234.50
Available for sale (physical, with B30): 18 pcs
White
Assembled
Checked: 1970-01-01T00:00:01Z`,
  );
});

// An untracked part gets no line of its own. "No inventory-tracked components." appears only if no
// part is unconfirmed either.
test.each([
  {
    components: [component({ sku: "H1" }), component({ tracksInventory: false }), component({}, "Zoho is busy.")],
    lines: [
      "Hinge (H1) — Required per kit: 2 pairs; Available for sale: 4 pairs",
      "Hinge — Required per kit: 2 pairs; Available for sale: Unable to refresh pairs",
    ],
  },
  {
    components: [component({ tracksInventory: null }), component({ tracksInventory: null, name: "Foot" })],
    lines: ["Inventory tracking not confirmed: Hinge, Foot"],
  },
  { components: [component({ tracksInventory: false })], lines: ["No inventory-tracked components."] },
  { components: null, lines: ["Not provided. Refresh this kit to check its components."] },
])("a kit's details say: $lines.0", ({ components, lines }) => {
  const kit = item({ kind: "composite", comboType: "kit", components });
  const summary = itemCopySummary(kit, "USD", 2, "physical", null).split("\n");
  expect(summary[3]).toBe("Available for sale (physical): Not provided pcs");
  // The first five lines are the name, SKU, price, availability and description, so the part list
  // starts at index 5.
  expect(summary.slice(5)).toEqual(["Component inventory (physical):", ...lines, "Checked: 1970-01-01T00:00:01Z"]);
});
