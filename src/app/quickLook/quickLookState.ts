import { type InventoryItem, stockReadAt } from "../../core/catalog/inventoryItem";
import type { QuickLookState } from "../../core/quickLook/quickLookView";
import { Format } from "../../core/values/format";
import type { AppModel } from "../appModel";
import { itemAtAGlance, itemDetail, photoVersion } from "../catalog/itemsState";
import { RETURN_HINT } from "./lineItemActions";

export function quickLookState(app: AppModel): QuickLookState | null {
  const { item, canOpen } = app.quickLook;
  if (!item) return null;
  const { isDemo } = app.connection;
  const detail = itemDetail(app, item);
  return {
    ...detail,
    accessibility: itemAtAGlance(app, item),
    components: detail.components && {
      ...detail.components,
      message: item.components ? null : "Open in Items to load component inventory.",
    },
    freshness: isDemo ? detail.freshness : freshness(app, item),
    photoSKU: item.sku,
    photoVersion: photoVersion(app),
    canOpen,
    openHelp: `Show this item in Items · ${RETURN_HINT}`,
    zohoDisabled: isDemo,
  };
}

/** Text that says when the stock was read. If it includes the stock of a second item, the older time is shown. */
function freshness({ catalog, preferences }: AppModel, item: InventoryItem): string {
  const unassembled = catalog.unassembledStockItem(item);
  const parts = unassembled ? [item, unassembled] : [item];
  const source = parts.every(part => part.isDetail) ? "Checked" : "Catalog snapshot";
  const included = unassembled ? ` (${unassembled.sku}'s stock included)` : "";
  const readAt = Math.min(...parts.map(part => stockReadAt(part, preferences.current.basis)));
  return `${source}${included}: ${Format.dateTime(readAt)}. Quantities may change after this time.`;
}
