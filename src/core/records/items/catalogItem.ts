import { type InventoryItem, sellingRate } from "../../catalog/inventoryItem";
import { Decimal } from "../../values/decimal";
import { CatalogItemKind, type ItemEditView } from "./itemView";

/** Items that the user has saved, by ID. The loaded catalog may still have their old data. */
export type ItemEdits = ReadonlyMap<string, ItemEditView>;

/** Converts a catalog item for the editor. Used in the demo, and until the item is loaded from Zoho. */
export function itemViewFromInventory(item: InventoryItem): ItemEditView {
  const { id, name, sku, invoiceDescription: description, rate, unit, status, components } = item;
  return {
    id,
    name,
    sku,
    description,
    unit,
    status,
    kind: CatalogItemKind.of(item),
    rate: rate ?? Decimal.zero,
    purchaseRate: null,
    unread: [],
    version: null,
    blocked: null,
    components: (components ?? []).map(({ item: part, quantity }) => ({
      itemID: part.id,
      sku: part.sku,
      name: part.name,
      quantity,
    })),
  };
}

/**
 * Updates a catalog item after a save. Stock, components and fields that the service didn't return keep their old
 * values.
 */
export function inventoryItemWithEdit(item: InventoryItem, saved: ItemEditView): InventoryItem {
  const { name, rate, unread } = saved;
  const sku = unread.includes("sku") ? item.sku : saved.sku;
  const invoiceDescription = unread.includes("description") ? item.invoiceDescription : saved.description;
  return { ...item, name, sku, invoiceDescription, rate: sellingRate(rate) };
}

export function keepingItemEdits(edits: ItemEdits, items: readonly InventoryItem[]): readonly InventoryItem[] {
  if (edits.size === 0) return items;
  return items.map(item => {
    const saved = edits.get(item.id);
    return saved ? inventoryItemWithEdit(item, saved) : item;
  });
}
