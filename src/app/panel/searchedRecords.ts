import type { FilterCycles } from "../../core/panel/panelView";

/** How many results the panel shows. */
export const MOST_RESULTS = 100;

/** What a search mode's model does for the panel's keys and search field, whatever it searches. */
export interface SearchedRecords {
  query: string;
  readonly selectedID: string | null;
  /** Stops at the first record and the last. */
  moveSelection(rows: number): void;
  copySelection(): void;
  /** The text by which people name the selected record, such as its SKU. */
  copyIdentifier(): void;
  openSelectedInZoho(): void;
  /** Reads the selected record again, however fresh it is. */
  refreshSelected(): void;
  readonly isRefreshing: boolean;
  /** Reads all records again. */
  sync(): void;
  readonly canSync: boolean;
  readonly isSyncing: boolean;
  /** Zoho has denied a read of these records. */
  readonly needsAccess: boolean;
  /** Why the last sync failed. */
  readonly notice: string | null;
  /** The panel shows this mode from now on, or no longer. */
  shown(): void;
  hidden(): void;
  /** Keeps fresh what somebody may be looking at. */
  refreshVisible(): void;
  readonly filterCycles: FilterCycles;
  /** Only for a filter that `filterCycles` has. */
  cycleFilter(isSecondary: boolean, offset: -1 | 1): void;
}
