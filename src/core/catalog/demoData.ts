/*
 * Builds a fixed set of fictional inventory items by first writing each as a JSON row and then
 * handing it to `inventoryItem`, so prices, stock and kit parts are parsed as they would be from a
 * response. Each tuple in `ITEMS` becomes one row, and `stock` writes the same quantities twice,
 * for the item and for its single location. The SKU B30_WSx alone becomes a composite item, with
 * `PARTS` as its components. Nothing is cached: each call to `items` builds new rows, with the
 * caller's time as the read time.
 */
import type { JSONObject } from "../values/json";
import type { InventoryItem } from "./inventoryItem";
import { inventoryItem } from "./itemReader";

/**
 * First line of the description of every cabinet, whether supplied ready to assemble or assembled.
 */
const CABINET = "Plywood cabinet box with solid wood door. Soft-close hardware.";
const READY = `${CABINET}\nReady to assemble.`;
const ASSEMBLED = `${CABINET}\nSupplied assembled.`;
const TRAY = "Pull-out tray for base cabinets. Ready to assemble.";
const TOUCH_UP = "Touch-up kit for finished doors and panels. Sold as an accessory.";
const SAMPLE = "Full-size door sample for color matching. Sold as an accessory.";
const ACCESSORY = "Accessory sold with White Shaker cabinet orders.";

/** Fictional items: ID, SKU, name, price, quantity on hand, quantity committed to orders, and description. */
const ITEMS = [
  ["101", "B30_WS", "30″ White Shaker Base Cabinet", "189.00", 24, 6, READY],
  ["102", "B30_WSx", "30″ White Shaker Base Cabinet · Assembled", "234.00", 8, 2, ASSEMBLED],
  ["103", "B36_WS", "36″ White Shaker Base Cabinet", "215.00", 12, 4, READY],
  ["104", "SB30_WS", "30″ White Shaker Sink Base Cabinet", "229.00", 9, 3, READY],
  ["105", "W0936_WS", "9″ × 36″ White Shaker Wall Cabinet", "179.00", 0, 0, READY],
  ["106", "ROLL-OUT18", "18″ Pull-Out Tray · White Shaker", "119.00", 12, 2, TRAY],
  ["110", "B18_WS", "18″ White Shaker Base Cabinet", "189.00", 10, 2, READY],
  ["111", "W3015_WS", "30″ × 15″ White Shaker Bridge Wall Cabinet", "149.00", 6, 1, READY],
  ["112", "V24_WS", "24″ White Shaker Vanity Sink Cabinet", "249.00", 5, 1, READY],
  ["113", "DB12_WS", "12″ White Shaker Drawer Base Cabinet", "199.00", 4, 0, READY],
  ["114", "P24_WS", "24″ White Shaker Pantry Cabinet", "329.00", 3, 0, READY],
  ["115", "TOUCHUP KIT_WS", "Touch-up kit · White Shaker", "24.00", 30, 0, TOUCH_UP],
  ["116", "SAMPLE DOOR_WS", "Sample door · White Shaker", "39.00", 4, 1, SAMPLE],
  ["117", "BEP_WS", "Base end panel · 24″ White Shaker", "89.00", 12, 0, ACCESSORY],
  ["118", "BF3_WS", "Base filler · 3″ White Shaker", "24.00", 20, 0, ACCESSORY],
  ["119", "CM4_WS", "Crown molding · 4″ White Shaker", "32.00", 15, 0, ACCESSORY],
  ["120", "TK8_WS", "Toe kick · 8′ White Shaker", "28.00", 20, 0, ACCESSORY],
] as const;

/** Parts of the demo's only kit, an assembled cabinet. */
const PARTS = [
  {
    item_id: "101",
    sku: "B30_WS",
    name: "30″ White Shaker Base Cabinet",
    quantity: 1,
    unit: "pcs",
    track_inventory: true,
    stock_on_hand: 24,
    committed_stock: 6,
    actual_available_stock: 18,
  },
  {
    item_id: "107",
    sku: "HINGE_SC",
    name: "Soft-close hinge",
    quantity: 2,
    unit: "pcs",
    track_inventory: true,
    stock_on_hand: 40,
    committed_stock: 8,
    actual_available_stock: 30,
  },
  { item_id: "108", sku: "ASSEMBLY", name: "Assembly service", quantity: 1, unit: "service", track_inventory: false },
];

/** Fictional items in the format of Zoho's responses, so that the demo runs through the same code as real data. */
export const DemoData = {
  // `now` becomes `fetchedAt` of the items and of the kit's parts, so a caller that passes a fixed
  // time gets repeatable results.
  items: (now: number): readonly InventoryItem[] =>
    ITEMS.map(([id, sku, name, rate, onHand, committed, detail]) => {
      // The kit is recognized by its SKU, so renaming it in `ITEMS` without changing this line
      // would turn it into a regular item without parts. `PARTS` repeats the name and stock of
      // item 101 by hand (24 on hand, 6 committed, 18 available), so both places have to change
      // together.
      const isKit = sku === "B30_WSx";
      const row = {
        item_id: id,
        name,
        sku,
        rate,
        unit: "pcs",
        status: "active",
        track_inventory: true,
        description: `${name}\n${detail}\n\nIllustrative demo data — not your Zoho catalog or actual prices.`,
        combo_type: isKit ? "kit" : "",
        mapped_items: isKit ? PARTS : null,
        ...stock("", onHand, committed),
        locations: [{ location_id: "1", location_name: "Warehouse · Demo", ...stock("location_", onHand, committed) }],
      };
      // The row has all eight catalog keys, so no field counts as left out when the item is merged
      // with an earlier read.
      return inventoryItem(row, isKit ? "composite" : "regular", now, true);
    }),
};

/**
 * Writes stock under the keys that `stockValues` reads with the same prefix. With 24 on hand and 6
 * committed, `actual_available_stock` is 18 and becomes the physical figure. The accounting figure
 * is also 18, which the reader works out as 24 − 6 because `available_for_sale_stock` isn't
 * written.
 */
function stock(prefix: string, onHand: number, committed: number): JSONObject {
  return {
    [`${prefix}stock_on_hand`]: onHand,
    [`${prefix}committed_stock`]: committed,
    [`${prefix}available_stock`]: onHand,
    [`${prefix}actual_available_stock`]: onHand - committed,
  };
}
