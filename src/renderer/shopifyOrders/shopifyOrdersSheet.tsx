/*
 * Shows either the list of orders or one opened order in the same sheet, depending on whether
 * `order` is set. Clicks only send messages, and the view changes once new `orders` come in as
 * props.
 */
import { useState } from "react";
import type { ShopifyOrdersState } from "../../core/shopifyOrders/shopifyOrdersView";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";
import { OpenRows, useSaleFocus } from "../shop/openRows";
import { OrderDetail } from "./orderDetail";

const BACK = { label: "All orders", onBack: () => send("backToShopifyOrders") };

export function ShopifyOrdersSheet({ orders }: { readonly orders: ShopifyOrdersState }) {
  const { isDemo, rows, more, order } = orders;
  const [opened, setOpened] = useState<string | null>(null);
  // False while an order is open even if `rows` is full, so the list and the detail are never
  // drawn together.
  const isList = !order && rows.length > 0;
  useSaleFocus(isList, opened);

  // The id is kept here as well as sent, because `order` is empty again after going back and
  // `useSaleFocus` still gets the last opened id then.
  function open(id: string) {
    setOpened(id);
    send("openShopifyOrder", id);
  }

  return (
    <ListSheet
      {...orders}
      title={order ? `Shopify order ${order.name}` : "Shopify orders"}
      back={order && BACK}
      list={order?.id ?? ""}
      moreButton={more && !order ? { label: "More orders", onMore: () => send("moreShopifyOrders") } : null}
      {...(!order && { onRefresh: () => send("refreshShopifyOrders") })}
      onClose={() => send("closeShopifyOrders")}
    >
      {isDemo && <p className="caption">Demo orders: made up, not from the store.</p>}
      {order && <OrderDetail order={order} />}
      {isList && <OpenRows rows={rows} onOpen={open} />}
    </ListSheet>
  );
}
