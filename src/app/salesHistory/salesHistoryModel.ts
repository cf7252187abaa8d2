import { SalesHistoryFilter } from "../../core/salesHistory/salesHistoryFilter";
import { readSalesHistory, type SalesHistoryPage } from "../../core/salesHistory/salesHistoryRoutes";
import type { AppModel } from "../appModel";
import { ListSheet } from "../shop/listSheet";

/** Past checkouts, refunds and exchanges, whoever made them. */
export class SalesHistoryModel {
  readonly list: ListSheet<SalesHistoryPage>;
  /** It outlasts the sheet. */
  filter = SalesHistoryFilter.everything;

  constructor(app: AppModel) {
    this.list = new ListSheet({
      readUnder: () => app.serviceAccess.readUnder(app.serviceAccess.checkoutMessage),
      read: async (shown, signal) => {
        const { access } = app.serviceAccess;
        if (!access) return { rows: [], next: null, hasCheckouts: true, hasRefunds: true };
        return readSalesHistory(access.client, access.zoho.organizationID, this.filter, shown, signal);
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
