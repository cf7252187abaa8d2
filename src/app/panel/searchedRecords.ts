import type { FilterCycles } from "../../core/panel/panelView";

/** How many results the panel shows. */
export const MOST_RESULTS = 100;

interface Found<Row> {
  readonly results: readonly Row[];
  /** The one whose SKU, number or name was typed whole, where only a filter keeps it out of the results. */
  readonly filteredOut: Row | null;
}

/**
 * What is selected once a search has run: the record of that ID while it is listed, else the best match. Keys act
 * on it unseen, so no other is taken for the one that was typed whole, nor for one that has gone from Zoho.
 */
export function selectedOf<Row extends { readonly id: string }>(
  { results, filteredOut }: Found<Row>,
  id: string | null,
  { isUnasked = false } = {},
): Row | null {
  return results.find(row => row.id === id) ?? (filteredOut || isUnasked ? null : (results[0] ?? null));
}

/**
 * With the selected record below those that it was below, also when what a sync has brought no longer fits the search:
 * whoever looks at it, or is about to press a key for it, keeps it until they search again.
 */
export function withHeld<Row extends { readonly id: string }>(
  found: readonly Row[],
  held: Row | null,
  before: readonly Row[],
): readonly Row[] {
  const placeOf = (rows: readonly Row[], row: Row) => rows.findIndex(({ id }) => id === row.id);
  if (!held || placeOf(found, held) >= 0) return found;
  const placeBefore = placeOf(before, held);
  if (placeBefore < 0) return found;
  const above = before.slice(0, placeBefore).map(row => placeOf(found, row));
  const place = Math.min((above.findLast(each => each >= 0) ?? -1) + 1, MOST_RESULTS - 1);
  return [...found.slice(0, place), held, ...found.slice(place)].slice(0, MOST_RESULTS);
}

/** Where a step of so many rows leads. `gap` is where the selected one was, if it has gone. */
export function stepped<Row extends { readonly id: string }>(
  results: readonly Row[],
  selectedID: string | null,
  rows: number,
  gap: number,
): Row | undefined {
  const place = results.findIndex(({ id }) => id === selectedID);
  const next = place < 0 && rows > 0 ? gap + rows - 1 : (place < 0 ? gap : place) + rows;
  return results[Math.max(0, Math.min(next, results.length - 1))];
}

/** What the results were last searched by. */
export interface LastSearch {
  readonly filter: string;
  readonly query: string;
  /** Another filter was chosen, and nothing else typed since. */
  readonly isRefiltered: boolean;
}

export function searchedBy(before: LastSearch | null, filter: string, query: string): LastSearch {
  const isOther = before !== null && before.filter !== filter;
  return { filter, query, isRefiltered: isOther || (before?.isRefiltered === true && before.query === query) };
}

/** Where somebody is in the records of a mode. */
export interface SearchPlace {
  readonly query: string;
  /** The status that is listed, or the empty text for all. Null for what is listed before anybody chooses. */
  readonly status: string | null;
  readonly selectedID: string | null;
}

/** What a search mode's model does for the panel's keys and search field, whatever it searches. */
export interface SearchedRecords extends Found<unknown> {
  /** There are no results, and without the filters there would be. */
  readonly isAllFilteredOut: boolean;
  /** Null before the first search. */
  readonly lastSearch: LastSearch | null;
  /** Another text is typing, and selects the best match. All else that searches again leaves the selection. */
  query: string;
  /** Looks for a text from elsewhere. The best match is selected, also when the text is there already. */
  search(text: string): void;
  /** Takes the filters away, and selects the best match. */
  showAll(): void;
  readonly selectedID: string | null;
  /** Grows with each search and each step that somebody asks for, also when the same record stays selected. */
  readonly searchTurn: number;
  readonly place: SearchPlace;
  /** The records may come later. The one that was selected is selected again as soon as it is there. */
  goBackTo(place: SearchPlace): void;
  /** Somebody does something with the selected record. It stays, whatever comes that fits better what is typed. */
  holdSelection(): void;
  /** Stops at the first record and the last. */
  moveSelection(rows: number): void;
  copySelection(): void;
  /** The text by which people name the selected record, such as its SKU. */
  copyIdentifier(): void;
  openSelectedInZoho(): void;
  /** Reads the selected record again, however fresh it is. */
  refreshSelected(): void;
  readonly isRefreshing: boolean;
  /** The last read of it was asked for, and has succeeded. */
  readonly isRenewed: boolean;
  /** Reads all records again. */
  sync(): void;
  readonly canSync: boolean;
  readonly isSyncing: boolean;
  /** None can be selected yet: they are being read for the first time, or Zoho is asked for what isn't found here. */
  readonly areComing: boolean;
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
