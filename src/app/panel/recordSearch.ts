import type { ListSync } from "../zoho/listSync";
import {
  type LastSearch,
  MOST_RESULTS,
  type SearchPlace,
  searchedBy,
  selectedOf,
  stepped,
  withHeld,
} from "./searchedRecords";

/** Result of a search in one mode, such as Customers. */
export interface Finding<Row> {
  /** Text that identifies the active filters. If it differs from the last search's, the user has changed a filter. */
  readonly filter: string;
  readonly found: readonly Row[];
  /** Record that was opened from elsewhere in the app, listed first. Null if there is none. */
  readonly first: Row | null;
  readonly filteredOut: Row | null;
  /** Records whose complete SKU, number or name was typed. */
  readonly named: () => readonly Row[];
  /** Whether the search would find anything without the filters. */
  readonly hides: () => boolean;
}

/** Ms after which the selected record is read again while it is visible. */
export const REFRESH_AFTER = 90_000;

/** Search text, results and selection of one search mode. */
export abstract class RecordSearch<Row extends { readonly id: string }> {
  results: readonly Row[] = [];
  filteredOut: Row | null = null;
  isAllFilteredOut = false;
  lastSearch: LastSearch | null = null;
  searchTurn = 0;
  protected chosen: Row | null = null;
  protected isShown = false;
  protected text = "";
  /** Record that was opened from elsewhere in the app. Listed first until the next search. */
  protected revealed: Row | null = null;
  /** ID of a record to select once it has loaded. No other record is selected automatically until then. */
  protected awaitedID: string | null = null;
  /** True if the record is selected only because it is the best match, and the user hasn't chosen or used it. */
  private isGuess = false;
  /** Position of the selected record before the last sync. The arrow keys continue from there if the record was deleted. */
  private lastPosition = 0;

  constructor(protected readonly notify: () => void) {}

  get query(): string {
    return this.text;
  }

  set query(text: string) {
    if (text !== this.text) this.search(text);
  }

  /** Selected record with its latest data, which may be newer than its row in the results. */
  get selected(): Row | null {
    return this.chosen;
  }

  get selectedID(): string | null {
    return this.chosen?.id ?? null;
  }

  get place(): SearchPlace {
    return { query: this.text, status: "", selectedID: this.selectedID ?? this.awaitedID };
  }

  get asked(): ListSync["asked"] {
    return this.list.asked;
  }

  get canSync(): boolean {
    return this.list.canSync;
  }

  get isSyncing(): boolean {
    return this.list.isSyncing;
  }

  get notice(): string | null {
    return this.list.notice;
  }

  sync(): void {
    this.list.sync();
  }

  /** Restores an earlier search. Modes with a status filter override this method. */
  goBackTo({ query, selectedID }: SearchPlace): void {
    this.text = query;
    this.awaitedID = selectedID;
  }

  search(text: string): void {
    this.text = text;
    this.revealed = null;
    this.awaitedID = null;
    this.isGuess = true;
    this.updateResults(null);
  }

  holdSelection(): void {
    this.isGuess = false;
  }

  selectByID(id: unknown): void {
    const row = this.results.find(result => result.id === id);
    if (row) this.choose(row);
  }

  moveSelection(rows: number): void {
    const row = stepped(this.results, this.selectedID, rows, this.lastPosition);
    if (row) this.choose(row);
  }

  /**
   * Repeats the search and selects the record with this ID. If it isn't found, `selectedOf` decides whether to select
   * the first result.
   */
  updateResults(id = this.selectedID, when: Parameters<typeof selectedOf>[2] = {}): void {
    const { filter, found, first, filteredOut, named, hides } = this.finding();
    if (when.isUnasked && this.isGuess && this.isThere && isOther(named(), this.selectedID)) {
      this.updateResults(null); // A record with exactly the typed name or number has loaded, so it is selected.
      return;
    }
    if (!when.isUnasked) this.searchTurn += 1;
    this.revealed = first;
    this.lastSearch = searchedBy(this.lastSearch, filter, this.text);
    const listed = first ? [first, ...found.filter(row => row.id !== first.id)].slice(0, MOST_RESULTS) : found;
    const held = when.isUnasked && this.selectedID !== null ? this.known(this.selectedID) : null;
    const place = this.results.findIndex(each => each.id === this.selectedID);
    if (!when.isUnasked || place >= 0) this.lastPosition = Math.max(place, 0);
    this.results = withHeld(listed, held, this.results);
    this.filteredOut = filteredOut;
    this.isAllFilteredOut = this.results.length === 0 && hides();
    const row = selectedOf(this, id, when);
    if (row?.id !== this.selectedID) this.select(row);
    this.notify();
  }

  /**
   * Repeats the search after records have changed. Usually keeps the selection, since the user hasn't asked for a new
   * search.
   */
  protected searchAgain(): void {
    const isUnasked = this.results.length > 0 || this.awaitedID !== null;
    this.updateResults(this.selectedID ?? this.awaitedID, { isUnasked });
  }

  /** True if a record is selected and hasn't been deleted. */
  private get isThere(): boolean {
    return this.selectedID !== null && this.known(this.selectedID) !== null;
  }

  protected abstract readonly list: ListSync;

  protected abstract finding(): Finding<Row>;

  /** Finds a record in the complete list, even if the current search doesn't show it. Null if it was deleted. */
  protected abstract known(id: string): Row | null;

  /** Cancels a pending read of the previously selected record. */
  protected abstract dropRead(): void;

  /** Reads the selected record, unless it was read in the last `recent` ms. */
  protected abstract readSelected(recent?: number): void;

  /**
   * Selects the record that the user has chosen. If it is already selected, reads it again, because the last read may
   * have failed.
   */
  private choose(row: Row): void {
    this.searchTurn += 1;
    this.holdSelection();
    if (row.id === this.selectedID) this.readSelected();
    else this.select(row);
    this.notify();
  }

  private select(row: Row | null): void {
    this.chosen = row;
    if (row) this.awaitedID = null;
    this.dropRead();
    this.readSelected();
  }
}

function isOther(rows: readonly { readonly id: string }[], id: string | null): boolean {
  return rows.length > 0 && rows.every(row => row.id !== id);
}
