import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { ShopifyOrdersIntents } from "../../core/shopifyOrders/shopifyOrdersView";

export function shopifyOrdersIntents({ shopifyOrders: { list } }: AppModel): IntentTable<ShopifyOrdersIntents> {
  return {
    showShopifyOrders: () => list.open(),
    closeShopifyOrders: () => list.close(),
    refreshShopifyOrders: () => list.refresh(),
    moreShopifyOrders: () => list.more(),
    openShopifyOrder: () => {},
    backToShopifyOrders: () => {},
  };
}
