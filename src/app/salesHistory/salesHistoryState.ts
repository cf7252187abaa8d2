import { SalesHistoryFilter } from "../../core/salesHistory/salesHistoryFilter";
import type { SalesHistoryState } from "../../core/salesHistory/salesHistoryView";
import type { AppModel } from "../appModel";

/** Null while the sheet is closed. */
export function salesHistoryState(app: AppModel): SalesHistoryState | null {
  const { list, filter } = app.salesHistory;
  if (!list.isOpen) return null;
  const message = app.serviceAccess.checkoutMessage;
  return {
    isDemo: app.connection.isDemo,
    message,
    showSettings: message !== null,
    loading: list.isReading,
    reading: !list.page && list.isReading,
    notice: list.notice,
    problem: null,
    filter,
    isFiltered: !SalesHistoryFilter.isEmpty(filter),
    more: list.hasMore,
    empty: null,
    notSetUp: [],
    rows: [],
  };
}
