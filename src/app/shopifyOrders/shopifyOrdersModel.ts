import { checkCancellation } from "../../core/http/http";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { demoShopifyOrders } from "../../core/shopifyOrders/demoShopifyOrders";
import type { ShopifyOrder } from "../../core/shopifyOrders/shopifyOrder";
import { readShopifyOrders, renewingOnce, type ShopifyOrderPage } from "../../core/shopifyOrders/shopifyOrderRoutes";
import { withID } from "../../core/values/lists";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { ListSheet } from "../shop/listSheet";

/** Loads the orders of the web shop and their status in Books. Changes nothing there. */
export class ShopifyOrdersModel {
  readonly list: ListSheet<ShopifyOrderPage>;
  private chosen: ShopifyOrder | null = null;

  constructor(private readonly app: Pick<AppModel, "notify" | "serviceAccess">) {
    this.list = new ListSheet({
      readUnder: () => app.serviceAccess.readUnder(app.serviceAccess.shopifyOrdersMessage),
      read: async (shown, signal) => {
        const { access } = app.serviceAccess;
        if (!access) return demoShopifyOrders(clock.now());
        const { client, zoho } = access;
        client.session.savePending(); // Needed because this request, unlike others, doesn't retry a failed save of the sign-in.
        return renewingOnce(
          () => readShopifyOrders(client, zoho.organizationID, shown, signal),
          () => renew(client, signal),
        );
      },
      notify: () => app.notify(),
    });
  }

  /** Order that is shown instead of the list. Null while the list is shown. */
  get order(): ShopifyOrder | null {
    const { list, chosen } = this;
    return chosen && list.page && (withID(list.page.rows, chosen.id) ?? chosen);
  }

  open(id: string): void {
    this.chosen = withID(this.list.page?.rows ?? [], id) ?? this.chosen;
    this.app.notify();
  }

  back(): void {
    this.chosen = null;
    this.app.notify();
  }

  /** Reloads the list if the sign-in, organization or account has changed. Called after every change of any model. */
  follow(): void {
    this.list.follow();
    if (!this.list.page) this.chosen = null;
  }

  lookAgain(): void {
    this.list.lookAgain();
  }

  reset(): void {
    this.list.forget();
  }
}

/** Renews the access token. Throws if the request was cancelled, because its sign-in may have ended. */
function renew({ session }: PlandrelClient, signal: AbortSignal): Promise<string> {
  checkCancellation(signal);
  return session.accessToken();
}
