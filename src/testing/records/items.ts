import type { InventoryItem, StockValues } from "../../core/catalog/inventoryItem";
import { dec } from "../../core/values/decimal";

export function item(changes: Partial<InventoryItem> = {}): InventoryItem {
  return {
    id: "101",
    name: "Base cabinet",
    sku: "B30",
    invoiceDescription: "",
    rate: dec("189"),
    unit: "pcs",
    status: "active",
    kind: "regular",
    comboType: "",
    tracksInventory: true,
    stock: available(null),
    locations: [],
    components: null,
    fetchedAt: 1000,
    isDetail: false,
    ...changes,
  };
}

/** Available stock, counted physically and by accounting. Null if unknown. */
export function available(physical: string | null, accounting: string | null = null): StockValues {
  return {
    physicalAvailable: physical === null ? null : dec(physical),
    accountingAvailable: accounting === null ? null : dec(accounting),
    physicalOnHand: null,
    accountingOnHand: null,
  };
}
