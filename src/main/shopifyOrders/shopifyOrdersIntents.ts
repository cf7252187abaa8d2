import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { ShopifyOrdersIntents } from "../../core/shopifyOrders/shopifyOrdersView";
import { withText } from "../bridge/arguments";

export function shopifyOrdersIntents({ shopifyOrders }: AppModel): IntentTable<ShopifyOrdersIntents> {
  const { list } = shopifyOrders;
  return {
    showShopifyOrders: () => list.open(),
    closeShopifyOrders: () => list.close(),
    refreshShopifyOrders: () => list.refresh(),
    moreShopifyOrders: () => list.more(),
    openShopifyOrder: withText(id => shopifyOrders.open(id)),
    backToShopifyOrders: () => shopifyOrders.back(),
  };
}
