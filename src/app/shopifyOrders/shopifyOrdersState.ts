import type { ShopifyOrdersState } from "../../core/shopifyOrders/shopifyOrdersView";
import type { AppModel } from "../appModel";

/** Null while the sheet is closed. */
export function shopifyOrdersState(app: AppModel): ShopifyOrdersState | null {
  const { list } = app.shopifyOrders;
  if (!list.isOpen) return null;
  const message = app.serviceAccess.shopifyOrdersMessage;
  return {
    isDemo: app.connection.isDemo,
    message,
    showSettings: message !== null,
    loading: list.isReading,
    notice: list.notice,
    empty: null,
    more: list.hasMore,
    rows: [],
    order: null,
  };
}
