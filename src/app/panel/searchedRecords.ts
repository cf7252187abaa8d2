import type { FilterCycles } from "../../core/panel/panelView";

export const MOST_RESULTS = 100;

interface Found<Row> {
  readonly results: readonly Row[];
  /** Record whose complete SKU, number or name was typed, but which a filter hides. */
  readonly filteredOut: Row | null;
}

/**
 * Returns the record with this ID, or else the first result. Null if the user may not expect the first result, so that
 * no shortcut changes it by mistake.
 */
export function selectedOf<Row extends { readonly id: string }>(
  { results, filteredOut }: Found<Row>,
  id: string | null,
  { isUnasked = false } = {},
): Row | null {
  return results.find(row => row.id === id) ?? (filteredOut || isUnasked ? null : (results[0] ?? null));
}

/**
 * Keeps the selected record in the list after a sync, even if it no longer matches the search. The user may be about to
 * press a shortcut for it.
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

/**
 * Returns the record that an arrow key selects. If the selected record was deleted, counting starts at `lastPosition`,
 * where it used to be.
 */
export function stepped<Row extends { readonly id: string }>(
  results: readonly Row[],
  selectedID: string | null,
  rows: number,
  lastPosition: number,
): Row | undefined {
  const place = results.findIndex(({ id }) => id === selectedID);
  const next = place < 0 && rows > 0 ? lastPosition + rows - 1 : (place < 0 ? lastPosition : place) + rows;
  return results[Math.max(0, Math.min(next, results.length - 1))];
}

export interface LastSearch {
  readonly filter: string;
  readonly query: string;
  /** True if the user has changed the filter and typed nothing since. */
  readonly isRefiltered: boolean;
}

export function searchedBy(before: LastSearch | null, filter: string, query: string): LastSearch {
  const isOther = before !== null && before.filter !== filter;
  return { filter, query, isRefiltered: isOther || (before?.isRefiltered === true && before.query === query) };
}

/** Search text, filter and selection of a search mode, stored to restore them later. */
export interface SearchPlace {
  readonly query: string;
  /** Empty for all statuses. Null for the mode's default status. */
  readonly status: string | null;
  readonly selectedID: string | null;
}

/** Interface of every search mode's model, for the panel's shortcuts and search field. */
export interface SearchedRecords extends Found<unknown> {
  /** True if the search found nothing only because of the filters. */
  readonly isAllFilteredOut: boolean;
  /** Null before the first search. */
  readonly lastSearch: LastSearch | null;
  /** Search text. Setting a different text selects the best match. */
  query: string;
  /**
   * Searches for a text that the user hasn't typed, such as a link's. Unlike setting `query`, this also works if the
   * text is unchanged.
   */
  search(text: string): void;
  /** Removes the filters and selects the best match. */
  showAll(): void;
  readonly selectedID: string | null;
  /**
   * Increases with each search or selection by the user, even if the selected record stays the same. The list then
   * scrolls to that record.
   */
  readonly searchTurn: number;
  readonly place: SearchPlace;
  /** Restores an earlier search. Its selected record is selected again as soon as it has loaded. */
  goBackTo(place: SearchPlace): void;
  /**
   * Keeps the current record selected, even if a better match loads. Called when the user does something with the
   * record.
   */
  holdSelection(): void;
  /** Selects a record further down, or further up if `rows` is negative. Stops at the first and last record. */
  moveSelection(rows: number): void;
  copySelection(): void;
  /** Copies the SKU, number or email address of the selected record. */
  copyIdentifier(): void;
  openSelectedInZoho(): void;
  /** Reads the selected record again, even if it was read a moment ago. */
  refreshSelected(): void;
  readonly isRefreshing: boolean;
  /** True if the user has refreshed the selected record successfully. */
  readonly isRenewed: boolean;
  /** Reads all records of the mode again. */
  sync(): void;
  readonly canSync: boolean;
  readonly isSyncing: boolean;
  /** True if nothing can be selected yet, because records are loading or Zoho is being searched. */
  readonly areComing: boolean;
  /** True if Zoho has denied access to these records. */
  readonly needsAccess: boolean;
  /** Why the last sync failed. Null if there is no problem. */
  readonly notice: string | null;
  /**
   * Loads the records and keeps them up to date. Called when the panel starts to show this mode. `hidden` is called
   * when it stops.
   */
  shown(): void;
  hidden(): void;
  /** Reads outdated records again, if the panel shows this search mode. */
  refreshVisible(): void;
  readonly filterCycles: FilterCycles;
  /** Selects the next or previous value of a filter. Works only for the filters that are true in `filterCycles`. */
  cycleFilter(isSecondary: boolean, offset: -1 | 1): void;
}
