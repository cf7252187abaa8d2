import { type InventoryItem, sellingRate } from "../../catalog/inventoryItem";
import { Decimal } from "../../values/decimal";
import { CatalogItemKind, type ItemEditView } from "./itemView";

/** Items that were saved here, by their IDs. */
export type ItemEdits = ReadonlyMap<string, ItemEditView>;

/** The demo has no service to read an item from. */
export function itemViewFromInventory(item: InventoryItem): ItemEditView {
  const { id, name, sku, invoiceDescription: description, rate, unit, status, components } = item;
  return {
    ...{ id, name, sku, description, unit, status },
    kind: CatalogItemKind.of(item),
    rate: rate ?? Decimal.zero,
    purchaseRate: null,
    unread: [],
    version: null,
    blocked: null,
    components: (components ?? []).map(({ item: part, quantity }) => ({
      ...{ itemID: part.id, sku: part.sku, name: part.name, quantity },
    })),
  };
}

/** The catalog's item as it was saved. Its stock and its parts stay, and so does what nobody read. */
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
