import type { ListFrame } from "../shop/listFrame";
import type { SaleRow } from "./saleRow";
import type { SalesHistoryFilter } from "./salesHistoryFilter";

export interface SalesHistoryState extends ListFrame {
  readonly isDemo: boolean;
  /** True while the first rows are loading. */
  readonly reading: boolean;
  /** Error in the filter's dates, or null. */
  readonly problem: string | null;
  readonly filter: SalesHistoryFilter;
  readonly isFiltered: boolean;
  readonly more: boolean;
  readonly empty: string | null;
  readonly notSetUp: readonly string[];
  readonly rows: readonly SaleRow[];
}

export interface SalesHistoryIntents {
  showSalesHistory(): void;
  closeSalesHistory(): void;
  searchSalesHistory(filter: SalesHistoryFilter): void;
  moreSalesHistory(): void;
  openSalesHistoryEntry(id: string): void;
}
