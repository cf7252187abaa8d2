import type { SalesOrderPipeline } from "../../core/salesOrders/salesOrderPipeline";
import { readSalesOrderPipeline } from "../../core/salesOrders/salesOrderRoutes";
import type { AppModel } from "../appModel";
import { ListSheet } from "../shop/listSheet";

/** How paid quotes are checked, put right and submitted as sales orders. */
export class SalesOrdersModel {
  readonly pipeline: ListSheet<SalesOrderPipeline>;

  constructor(app: AppModel) {
    this.pipeline = new ListSheet({
      readUnder: () => app.serviceAccess.workUnder(app.serviceAccess.salesOrdersMessage),
      read: async (_, signal) => {
        const { access } = app.serviceAccess;
        if (!access) return { entries: [] };
        return readSalesOrderPipeline(access.client, access.zoho.organizationID, signal);
      },
      notify: () => app.notify(),
      keepsPage: true,
    });
  }

  /** After every change of any model. */
  follow(): void {
    this.pipeline.follow();
  }

  reset(): void {
    this.pipeline.forget();
  }
}
