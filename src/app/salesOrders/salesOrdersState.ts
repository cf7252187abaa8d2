import type { DocumentRecord } from "../../core/documents/document";
import type { SalesOrderSection, SalesOrdersState } from "../../core/salesOrders/salesOrdersView";
import type { AppModel } from "../appModel";

export function salesOrderSection(app: AppModel, quote: DocumentRecord): SalesOrderSection {
  const message = app.serviceAccess.salesOrdersMessage;
  return {
    estimateID: quote.id,
    message,
    showSettings: message !== null && !app.connection.isDemo,
    status: null,
    check: null,
    notice: null,
    review: null,
  };
}

/** Null while the sheet is closed. */
export function salesOrdersState(app: AppModel): SalesOrdersState | null {
  const { pipeline } = app.salesOrders;
  if (!pipeline.isOpen) return null;
  const message = app.serviceAccess.salesOrdersMessage;
  return {
    message,
    showSettings: message !== null && !app.connection.isDemo,
    loading: pipeline.isReading,
    notice: pipeline.notice,
    empty: null,
    tiles: [],
    entries: [],
    find: { busy: null, notice: null },
    quote: null,
  };
}
