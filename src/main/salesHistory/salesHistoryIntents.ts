/*
 * Connects the page to the sales history: opening, closing and loading more act on the list, while
 * searching and opening an entry go through the model around it.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { SalesHistoryFilter } from "../../core/salesHistory/salesHistoryFilter";
import type { SalesHistoryIntents } from "../../core/salesHistory/salesHistoryView";
import { withText } from "../bridge/arguments";

export function salesHistoryIntents({ salesHistory }: AppModel): IntentTable<SalesHistoryIntents> {
  const { list } = salesHistory;
  return {
    showSalesHistory: () => list.open(),
    closeSalesHistory: () => list.close(),
    // The filter arrives untyped, so it is read into a proper one before the search.
    searchSalesHistory: filter => salesHistory.search(SalesHistoryFilter.read(filter)),
    moreSalesHistory: () => list.more(),
    openSalesHistoryEntry: withText(id => salesHistory.open(id)),
  };
}
