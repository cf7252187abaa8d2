import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { SalesHistoryIntents } from "../../core/salesHistory/salesHistoryView";

export function salesHistoryIntents({ salesHistory: { list } }: AppModel): IntentTable<SalesHistoryIntents> {
  return {
    showSalesHistory: () => list.open(),
    closeSalesHistory: () => list.close(),
    searchSalesHistory: () => {},
    clearSalesHistory: () => {},
    moreSalesHistory: () => list.more(),
    openSalesHistoryEntry: () => {},
  };
}
