import type { SalesHistoryEntry } from "./salesHistoryEntry";
import type { SalesHistoryFilter } from "./salesHistoryFilter";

/** The sheet "Sales history". */
export interface SalesHistoryState {
  readonly isDemo: boolean;
  /** Why it can't be read now. */
  readonly message: string | null;
  readonly showSettings: boolean;
  readonly loading: boolean;
  /** The first page is still to come. */
  readonly reading: boolean;
  readonly notice: string | null;
  /** What is wrong with the filter. */
  readonly problem: string | null;
  readonly filter: SalesHistoryFilter;
  readonly isFiltered: boolean;
  readonly more: boolean;
  readonly empty: string | null;
  readonly notSetUp: readonly string[];
  readonly rows: readonly SalesHistoryRow[];
}

export interface SalesHistoryRow {
  readonly id: string;
  readonly kind: SalesHistoryEntry["kind"];
  readonly kindTitle: string;
  readonly stateTitle: string;
  readonly number: string;
  readonly customer: string;
  readonly when: string;
  readonly amount: string;
  readonly documents: string;
  readonly problem: string | null;
  /** What a click opens. Null when that is nothing. */
  readonly open: string | null;
}

export interface SalesHistoryIntents {
  showSalesHistory(): void;
  closeSalesHistory(): void;
  searchSalesHistory(filter: SalesHistoryFilter): void;
  clearSalesHistory(): void;
  moreSalesHistory(): void;
  openSalesHistoryEntry(id: string): void;
}
