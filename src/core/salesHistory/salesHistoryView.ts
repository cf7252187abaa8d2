import type { ListFrame } from "../shop/listFrame";
import type { SaleRow } from "./saleRow";
import type { SalesHistoryFilter } from "./salesHistoryFilter";

/** The sheet "Sales history". */
export interface SalesHistoryState extends ListFrame {
  readonly isDemo: boolean;
  /** The first sale is still to come. */
  readonly reading: boolean;
  /** What is wrong with the filter. */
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
