import { demoShopifyOrders } from "../../core/shopifyOrders/demoShopifyOrders";
import { readShopifyOrders, type ShopifyOrderPage } from "../../core/shopifyOrders/shopifyOrderRoutes";
import type { AppModel } from "../appModel";
import { ListSheet } from "../shop/listSheet";

/** The orders of the web shop, and what the service has made of them in Books. Nothing is changed here. */
export class ShopifyOrdersModel {
  readonly list: ListSheet<ShopifyOrderPage>;

  constructor(app: AppModel) {
    this.list = new ListSheet({
      readUnder: () => app.serviceAccess.readUnder(app.serviceAccess.shopifyOrdersMessage),
      read: async (shown, signal) => {
        const { access } = app.serviceAccess;
        if (!access) return demoShopifyOrders(Date.now());
        return readShopifyOrders(access.client, access.zoho.organizationID, shown, signal);
      },
      notify: () => app.notify(),
    });
  }

  /** After every change of any model. */
  follow(): void {
    this.list.follow();
  }

  reset(): void {
    this.list.forget();
  }
}
