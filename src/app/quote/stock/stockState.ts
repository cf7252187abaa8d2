import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import type { QuoteLine } from "../../../core/quote/quoteLine";
import { lineStock, lineStockStatus, type StockMoment } from "../../../core/quote/stock/lineStockStatus";
import { lineItem } from "../../../core/quote/stock/quoteItems";
import { quoteStock } from "../../../core/quote/stock/quoteLineStock";
import { stockBanner, stockHeader } from "../../../core/quote/stock/stockHeader";
import type { QuoteStockState, StockBadgeState } from "../../../core/quote/stock/stockView";
import type { AppModel } from "../../appModel";
import { clock } from "../../http/runtime";

export interface StockedLine {
  readonly line: QuoteLine;
  /** Catalog item that the line sells. Null if the catalog has none. */
  readonly item: InventoryItem | null;
  readonly stock: StockBadgeState;
}

export function stockState(app: AppModel): QuoteStockState & { readonly lines: readonly StockedLine[] } {
  const { lines, location } = app.quote.draft;
  const { source, catalogRead, isRefreshing, refreshFailed } = app.quoteStock;
  const { isSyncing, isLoading } = app.catalogSync;
  const moment: StockMoment = {
    catalogLoaded: catalogRead,
    syncing: isSyncing || isLoading,
    isDemo: app.connection.isDemo,
    basis: source.basis,
    now: clock.now(),
  };
  const counted = quoteStock(source, lines, location?.id ?? null).map(({ line, stock }) => ({
    line,
    status: lineStockStatus(line, stock, moment),
  }));
  const statuses = counted.map(({ status }) => status);
  return {
    lines: counted.map(({ line, status }) => ({
      line,
      item: lineItem(source, line),
      stock: lineStock(status, line.unit, moment),
    })),
    stockHeader: stockHeader(statuses, { refreshing: isRefreshing, failed: refreshFailed }, moment),
    stockBanner: stockBanner(counted, location?.name ?? "", moment.now),
  };
}
