import type { SalesOrdersState } from "../../core/salesOrders/salesOrdersView";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";

export function SalesOrdersSheet({ salesOrders }: { readonly salesOrders: SalesOrdersState }) {
  return (
    <ListSheet {...salesOrders} title="Sales orders" onClose={() => send("closeSalesOrders")}>
      {null}
    </ListSheet>
  );
}
