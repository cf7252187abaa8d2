import type { SymbolName } from "../bridge/symbols";
import type { SearchMode } from "./searchMode";

/** Search results of any mode, as the panel lists them. */
export interface Results<Row extends ResultRow, Empty extends NoResults> {
  readonly header: string;
  readonly filteredOut: FilteredOut | null;
  readonly rows: readonly Row[];
  /** Changes whenever the list has to scroll to the selected row. */
  readonly searchTurn: number;
  /** Shown if there are no rows. */
  readonly empty: Empty | null;
  /**
   * Texts for screen readers, each read out when it changes. Mostly empty, because screen readers announce the selected
   * row themselves.
   */
  readonly news: readonly string[];
  /** Why nothing was found, read out again for each query. */
  readonly found: { readonly query: string; readonly text: string };
  /** Progress of a sync that the user requested, for screen readers. */
  readonly syncNews: string;
  readonly footer: string;
  readonly syncDisabled: boolean;
}

/** Notice that a filter hides what the user searches for. */
export interface FilteredOut {
  readonly text: string;
  /** Label of the button that removes the filter. */
  readonly showAll: string;
}

/**
 * Row of search results. Its fields must not be objects, because the page compares them one by one to redraw only
 * changed rows.
 */
export interface ResultRow {
  readonly id: string;
  readonly selected: boolean;
  /** Text for screen readers, with everything that the row shows. */
  readonly accessibility: string;
}

export interface NoResults {
  /** True while the records are loading. */
  readonly isBusy: boolean;
  readonly symbol: SymbolName;
  readonly title: string;
  readonly message: string | null;
  /** Label of the button that removes the filters. Null if removing them can't show more records. */
  readonly showAll: string | null;
  readonly numberModes: readonly NumberOffer[];
}

/** Offer to search another mode, because the typed text looks like one of its document numbers. */
export interface NumberOffer {
  readonly mode: SearchMode;
  readonly label: string;
  readonly symbol: SymbolName;
}

/** Button that may fill an empty list: open Settings or sync. Null if neither helps. */
export type Remedy = "settings" | "sync" | null;

/** State of the selected record's data: whether it is complete, being refreshed or couldn't be read. */
export interface RecordReading {
  /** True while the complete record is loading. Until then, only the data from the list is shown. */
  readonly isPartial: boolean;
  readonly openDisabled: boolean;
  readonly refreshing: boolean;
  readonly refreshDisabled: boolean;
  readonly detailError: string | null;
  readonly freshness: string;
}
