/*
 * Turns JSON rows into `InventoryItem` objects. `inventoryItem` settles the ID first, lets
 * `itemAlone` read everything except the parts, and then adds the parts if the item turned out to
 * be composite. Parts go through `itemAlone` as well, which never reads parts itself, so nesting
 * ends after one level. Missing stock figures stay null, and only a missing item ID makes the
 * whole read fail.
 */
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectArray } from "../values/json";
import { allNumbers, trim } from "../values/text";
import {
  type CatalogField,
  type InventoryItem,
  type ItemComponent,
  type ItemLocation,
  type StockValues,
  sellingRate,
} from "./inventoryItem";

/** Key of each field in Zoho's JSON. */
export const CATALOG_KEYS: { readonly [Field in CatalogField]: string } = {
  name: "name",
  sku: "sku",
  description: "description",
  rate: "rate",
  unit: "unit",
  comboType: "combo_type",
  tracksInventory: "track_inventory",
  status: "status",
};
const CATALOG_FIELDS = Object.keys(CATALOG_KEYS) as readonly CatalogField[];

/** Reads an item from Zoho's JSON. `kind` is the item's kind, unless the JSON marks it as composite. */
export function inventoryItem(
  json: JSONObject,
  kind: InventoryItem["kind"],
  fetchedAt: number,
  isDetail = false,
): InventoryItem {
  // A composite item's own ID comes first, because its row may also have an `item_id`.
  const id = JSONValue.string(json.composite_item_id ?? json.item_id);
  if (!id) throw TessanError.message("Zoho returned an item without an ID. The previous catalog was kept.");
  const item = itemAlone(json, id, kind, fetchedAt);
  // Checks `item.kind` and not `kind`, because the row may have marked itself as composite.
  const components = item.kind === "composite" ? objectArray(json.mapped_items) : null;
  return { ...item, components: components && itemComponents(components, fetchedAt), isDetail };
}

/**
 * Reads stock figures from Zoho's JSON. For a single location, their keys begin with the `prefix` "location_" or
 * "warehouse_".
 */
export function stockValues(json: JSONObject, prefix = ""): StockValues {
  const figure = (key: string) => JSONValue.number(json[prefix + key]);
  const accountingOnHand = figure("stock_on_hand");
  const committed = figure("committed_stock");
  // The order of the keys matters, since a row may contain several of them. Without
  // `available_for_sale_stock`, the accounting figure is on hand minus committed, such as 10 − 3 =
  // 7, and it stays null if either is missing.
  return {
    physicalAvailable: figure("actual_available_for_sale_stock") ?? figure("actual_available_stock"),
    accountingAvailable:
      figure("available_for_sale_stock") ?? (accountingOnHand && committed && accountingOnHand.minus(committed)),
    physicalOnHand: figure("physical_stock_on_hand") ?? figure("actual_stock_on_hand") ?? figure("available_stock"),
    accountingOnHand,
  };
}

/**
 * Reads a row without its parts. The caller passes the ID, because a part takes it only from
 * `item_id` and may need a made-up one.
 */
function itemAlone(json: JSONObject, id: string, kind: InventoryItem["kind"], fetchedAt: number): InventoryItem {
  return {
    id,
    name: JSONValue.string(json.name) || "Unnamed item",
    sku: JSONValue.string(json.sku) ?? "",
    invoiceDescription: JSONValue.string(json.description) ?? "",
    rate: sellingRate(JSONValue.number(json.rate)),
    unit: trim(JSONValue.string(json.unit) ?? ""),
    status: JSONValue.string(json.status) ?? "active",
    kind: JSONValue.bool(json.is_combo_product) ? "composite" : kind,
    comboType: JSONValue.string(json.combo_type) ?? "",
    tracksInventory: JSONValue.bool(json.track_inventory),
    stock: stockValues(json),
    locations: itemLocations(json),
    components: null,
    fetchedAt,
    isDetail: false,
    catalogFields: CATALOG_FIELDS.filter(field => CATALOG_KEYS[field] in json),
  };
}

function itemLocations(json: JSONObject): readonly ItemLocation[] {
  const newer = objectArray(json.locations) ?? [];
  // Warehouses are read only if there are no locations. The two lists are never combined.
  const [rows, prefix] = newer.length > 0 ? [newer, "location_"] : [objectArray(json.warehouses) ?? [], "warehouse_"];
  const locations = new Map<string, ItemLocation>();
  for (const row of rows) {
    const id = JSONValue.string(row[`${prefix}id`]);
    // The first row with an ID wins, and the `Map` keeps the order of the rows.
    if (!id || locations.has(id)) continue;
    locations.set(id, { id, name: JSONValue.string(row[`${prefix}name`]) || id, stock: stockValues(row, prefix) });
  }
  return [...locations.values()];
}

/**
 * Makes component IDs unique by counting how often each line ID has occurred. Two rows with line
 * ID 9 become 9:1 and 9:2.
 */
function itemComponents(rows: readonly JSONObject[], fetchedAt: number): readonly ItemComponent[] {
  const occurrences = new Map<string, number>();
  return rows.map((row, position) => {
    const itemID = JSONValue.string(row.item_id) ?? "";
    // The position keeps several parts without an ID apart.
    const id = itemID || `unknown-component-${position}`;
    const lineID = JSONValue.string(row.line_item_id) || id;
    const occurrence = (occurrences.get(lineID) ?? 0) + 1;
    occurrences.set(lineID, occurrence);
    // An unusable ID doesn't drop the part. It stays in the list with an error in place of its
    // stock.
    return {
      id: `${lineID}:${occurrence}`,
      item: itemAlone(row, id, "regular", fetchedAt),
      quantity: JSONValue.number(row.quantity),
      stockError: allNumbers(itemID) ? null : "Zoho did not provide a valid component item ID.",
    };
  });
}
