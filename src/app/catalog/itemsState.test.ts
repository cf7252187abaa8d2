/*
 * Checks the finished Items pane rather than the model behind it. Each test loads the demo,
 * sometimes swaps in its own items, sets filters and query, and compares parts of what itemsPane()
 * returns. The cases cover stock captions, the footer at the result limit, the offers of an empty
 * list, and which rows and notes a kit gets for its parts.
 */
import { expect, test } from "vitest";
import { catalogOf } from "../../core/catalog/catalog";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { dec } from "../../core/values/decimal";
import { testModel } from "../../testing/people/models";
import { item } from "../../testing/records/items";
import { itemsPane } from "./itemsState";

/**
 * The items must be swapped in after the demo, which brings its own catalog. Filters are cleared
 * before the query is set, so none of the given items is hidden.
 */
function paneFor(query: string, items?: readonly InventoryItem[]) {
  const app = testModel();
  app.connection.useDemo();
  if (items) app.catalog.replace(catalogOf(items));
  app.items.showAll();
  app.items.query = query;
  return itemsPane(app);
}

// The 24 of B30_WSx include the 18 of B30_WS, which is why its caption names that item. An item
// without stock shows 0, not a dash.
test.each([
  { sku: "B30_WS", available: "18", caption: "Physical · pcs" },
  { sku: "B30_WSx", available: "24", caption: "With B30_WS · Physical · pcs" },
  { sku: "W0936_WS", available: "0", caption: "Physical · pcs" },
])("$sku has $available for sale", ({ sku, available, caption }) =>
  expect(paneFor(sku).detail).toMatchObject({ sku, available, availableCaption: caption }),
);

// At exactly 100 the list is full, so the footer already asks to refine the search, although
// nothing is left out yet.
test.each([
  { count: 99, footer: "99 shown · 99 indexed" },
  { count: 100, footer: "First 100 matches · refine search" },
  { count: 101, footer: "First 100 matches · refine search" },
])("$count items give “$footer”", ({ count, footer }) => {
  // The items differ only in their IDs, and the empty query lists them all.
  const items = Array.from({ length: count }, (_, id) => item({ id: String(id) }));
  expect(paneFor("", items)).toMatchObject({ header: "Catalog", footer, empty: null });
});

test("an empty list offers all items while a filter may hide some", () => {
  const app = testModel();
  app.connection.useDemo();
  // showAll() isn't called first here, so a filter is still set and the button is offered.
  app.items.query = "b31";
  const { empty, detail } = itemsPane(app);
  expect(empty).toMatchObject({ message: "Try a shorter SKU or another word.", showAll: "Show all items" });
  expect(detail).toBeNull();
  app.items.showAll();
  // toBeNull() rejects undefined, so this also proves that the list is still empty: only the offer
  // is gone.
  expect(itemsPane(app).empty?.showAll).toBeNull();
});

// `name` falls back to the SKU. Only "b30", which isn't a complete SKU, is answered with "all
// matching items". The second case also shows that outer spaces, letter case and a space in place
// of the underscore don't matter.
test.each([
  { hides: "the category", filters: { catalogCategory: "wall" }, typed: "b30_ws", sku: "B30_WS" },
  { hides: "the assembly", filters: { catalogAssembly: "unassembled" }, typed: " B30 WSX ", sku: "B30_WSx" },
  {
    hides: "the category",
    filters: { catalogCategory: "wall" },
    typed: "b30",
    name: "all matching items",
    sku: "B30_WS",
  },
] as const)(
  "where $hides hides what “$typed” finds, the list says so and shows it when asked",
  ({ filters, typed, sku, name = sku }) => {
    const app = testModel();
    app.connection.useDemo();
    app.items.showAll();
    // The filters have to be set after showAll(), which would reset them.
    app.preferences.change(filters);
    app.items.query = typed;
    expect(itemsPane(app).empty).toMatchObject({ title: `A filter hides ${name}.`, showAll: "Show all items" });
    app.items.showAll();
    expect(itemsPane(app)).toMatchObject({ filteredOut: null, detail: { sku } });
  },
);

/**
 * Copies the default stock and changes one figure, so only the physical count is known to be 4.
 */
const hinge = item({ id: "9", sku: "HINGE", name: "Hinge", stock: { ...item().stock, physicalAvailable: dec("4") } });
const part = (changes: Partial<InventoryItem> = {}, stockError: string | null = null) => ({
  id: "9:1",
  item: { ...hinge, ...changes },
  quantity: dec("2"),
  stockError,
});
const COUNTS = { warning: false, text: "Counts are for individual components. Build capacity is not calculated." };
const DASH = { warning: false, text: "A dash means available stock could not be confirmed for this basis." };

// toMatchObject() compares the length of arrays, so an empty `rows` or `notes` means that there
// really are none. In the first case two parts go in and one row comes out, because the untracked
// part is left out.
test.each([
  {
    what: "tracked parts",
    components: [part(), part({ tracksInventory: false })],
    shown: { rows: [{ per: "2 pcs per kit", available: "4", unit: "pcs", error: null }], notes: [COUNTS] },
  },
  {
    what: "a part that could not be read",
    components: [part({}, "Zoho is busy.")],
    shown: { rows: [{ available: "—", error: "Zoho is busy." }], notes: [DASH, COUNTS] },
  },
  {
    what: "a part of which nobody knows whether it is tracked",
    components: [part({ tracksInventory: null })],
    shown: {
      rows: [],
      notes: [{ warning: true, text: "Inventory tracking could not be confirmed for: Hinge. Refresh to try again." }],
    },
  },
  {
    what: "services alone",
    components: [part({ tracksInventory: false })],
    shown: { rows: [], notes: [{ warning: false, text: "No inventory-tracked components." }] },
  },
  {
    what: "parts that Zoho didn't list",
    components: null,
    shown: { rows: [], notes: [], message: "Component inventory was not provided. Refresh to try again." },
  },
])("a kit shows $what", ({ components, shown }) => {
  // The kit is the only item in the catalog, so an empty query selects it.
  const kit = item({ kind: "composite", comboType: "KIT", components });
  expect(paneFor("", [kit]).detail).toMatchObject({ type: "KIT", components: shown });
});
