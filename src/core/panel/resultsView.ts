import type { SymbolName } from "../bridge/symbols";
import type { SearchMode } from "./searchMode";

/** What the pane of every search mode has, whatever it lists. */
export interface Results<Row extends ResultRow, Empty extends NoResults> {
  readonly header: string;
  readonly filteredOut: FilteredOut | null;
  readonly rows: readonly Row[];
  /** Another number whenever the selected row has to be in sight, wherever somebody has scrolled to. */
  readonly searchTurn: number;
  /** Stands in for the rows while there are none. */
  readonly empty: Empty | null;
  /**
   * What whoever listens is told of the list, each when it has become another text. The selected row is read by itself, so they
   * are mostly empty.
   */
  readonly news: readonly string[];
  /** Why nothing is listed, told for each text that is searched. */
  readonly found: { readonly query: string; readonly text: string };
  /** What has become of the sync that somebody asked for. */
  readonly syncNews: string;
  readonly footer: string;
  readonly syncDisabled: boolean;
}

/** The record whose SKU, number or name was typed whole is there, but a filter hides it. Said over the rows. */
export interface FilteredOut {
  readonly text: string;
  /** The button that shows it. */
  readonly showAll: string;
}

/** A row's fields are flat: that is how the page sees that a pushed row is the one it has drawn. */
export interface ResultRow {
  readonly id: string;
  readonly selected: boolean;
  /** What assistive technology reads: all that the eye gets from the row at a glance. */
  readonly accessibility: string;
}

export interface NoResults {
  /** The records are on their way. */
  readonly isBusy: boolean;
  readonly symbol: SymbolName;
  readonly title: string;
  readonly message: string | null;
  /** The button that takes the filters away, while one may be hiding what is searched for. */
  readonly showAll: string | null;
  readonly numberModes: readonly NumberOffer[];
}

/** Another mode, whose numbers look like what was typed. */
export interface NumberOffer {
  readonly mode: SearchMode;
  readonly label: string;
  readonly symbol: SymbolName;
}

/** What would fill an empty directory's list. */
export type Remedy = "settings" | "sync" | null;

/** How the selected record stands with Zoho. */
export interface RecordReading {
  /** Only what the list has of it is there yet, and the rest is on its way. */
  readonly isPartial: boolean;
  readonly openDisabled: boolean;
  readonly refreshing: boolean;
  readonly refreshDisabled: boolean;
  readonly detailError: string | null;
  readonly freshness: string;
}
