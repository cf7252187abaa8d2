import type { QuotingCatalog } from "../../core/assistants/quotingCatalog";
import type { InventoryItem } from "../../core/catalog/inventoryItem";

/** Catalog from which AI assistants quote. */
export function quotingCatalog(items: readonly InventoryItem[], currencyCode = "USD"): QuotingCatalog {
  return { items, syncedAt: Date.UTC(2026, 0, 5, 15, 4), organization: "Quorvel", currencyCode };
}
