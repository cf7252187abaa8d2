import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { SalesOrdersIntents } from "../../core/salesOrders/salesOrdersView";

export function salesOrdersIntents(app: AppModel): IntentTable<SalesOrdersIntents> {
  const { pipeline } = app.salesOrders;
  const nothing = () => {};
  return {
    showSalesOrders: () => pipeline.open(),
    closeSalesOrders: () => pipeline.close(),
    refreshSalesOrders: () => pipeline.refresh(),
    openSalesOrder: nothing,
    findSalesOrder: nothing,
    backToSalesOrders: nothing,
    checkSalesOrder: nothing,
    recheckSalesOrder: nothing,
    typeSalesOrderFix: nothing,
    pickSalesOrderStreet: nothing,
    fillSalesOrderStreet: nothing,
    shipSalesOrderToBilling: nothing,
    fixSalesOrderContact: nothing,
    chooseSalesOrder: nothing,
    acknowledgeSalesOrder: nothing,
    overrideSalesOrder: nothing,
    submitSalesOrder: nothing,
    showSalesOrderInTessan: nothing,
  };
}
