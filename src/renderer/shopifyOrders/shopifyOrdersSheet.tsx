import type { ShopifyOrdersState } from "../../core/shopifyOrders/shopifyOrdersView";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";

export function ShopifyOrdersSheet({ orders }: { readonly orders: ShopifyOrdersState }) {
  return (
    <ListSheet {...orders} title="Shopify orders" onClose={() => send("closeShopifyOrders")}>
      {null}
    </ListSheet>
  );
}
