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

/** What a mode has for what is typed. */
export interface Finding<Row> {
  /** Names the filters that are on. */
  readonly filter: string;
  readonly found: readonly Row[];
  /** The one that was revealed, if it is still to be listed first. */
  readonly first: Row | null;
  readonly filteredOut: Row | null;
  /** Those of which the text is the whole SKU, number or name. */
  readonly named: () => readonly Row[];
  /** Whether anything would be found without the filters. */
  readonly hides: () => boolean;
}

/** In milliseconds, of a record that stays in sight while nobody does anything. */
export const SEEN_FOR = 90_000;

/** What is typed in a search mode, found there and selected. */
export abstract class RecordSearch<Row extends { readonly id: string }> {
  results: readonly Row[] = [];
  filteredOut: Row | null = null;
  isAllFilteredOut = false;
  lastSearch: LastSearch | null = null;
  searchTurn = 0;
  protected chosen: Row | null = null;
  protected isShown = false;
  protected text = "";
  /** Listed first until something else is looked for. */
  protected revealed: Row | null = null;
  /** Selected once it is there. Until then no other is, unless somebody asks. */
  protected awaitedID: string | null = null;
  /** The selected record only fits best what is typed. Nobody has chosen it, or done anything with it. */
  private isGuess = false;
  /** Where the selected record was before the last sync. */
  private gap = 0;

  constructor(protected readonly notify: () => void) {}

  get query(): string {
    return this.text;
  }

  set query(text: string) {
    if (text !== this.text) this.search(text);
  }

  /** As it was last read, which may be later than its result. */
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

  /** Extended by those that have a filter of their own. */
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
    const row = stepped(this.results, this.selectedID, rows, this.gap);
    if (row) this.choose(row);
  }

  /** Searches again. The record of that ID is selected if it is listed. */
  updateResults(id = this.selectedID, when: Parameters<typeof selectedOf>[2] = {}): void {
    const { filter, found, first, filteredOut, named, hides } = this.finding();
    if (when.isUnasked && this.isGuess && this.isThere && isOther(named(), this.selectedID)) {
      this.updateResults(null); // What was typed whole has come.
      return;
    }
    if (!when.isUnasked) this.searchTurn += 1;
    this.revealed = first;
    this.lastSearch = searchedBy(this.lastSearch, filter, this.text);
    const listed = first ? [first, ...found.filter(row => row.id !== first.id)].slice(0, MOST_RESULTS) : found;
    const held = when.isUnasked && this.selectedID !== null ? this.known(this.selectedID) : null;
    const place = this.results.findIndex(each => each.id === this.selectedID);
    if (!when.isUnasked || place >= 0) this.gap = Math.max(place, 0);
    this.results = withHeld(listed, held, this.results);
    this.filteredOut = filteredOut;
    this.isAllFilteredOut = this.results.length === 0 && hides();
    const row = selectedOf(this, id, when);
    if (row?.id !== this.selectedID) this.select(row);
    this.notify();
  }

  /** For whatever brings other records. Nobody has asked for anything. */
  protected searchAgain(): void {
    const isUnasked = this.results.length > 0 || this.awaitedID !== null;
    this.updateResults(this.selectedID ?? this.awaitedID, { isUnasked });
  }

  /** Nothing takes the place of a selected record that has gone. */
  private get isThere(): boolean {
    return this.selectedID !== null && this.known(this.selectedID) !== null;
  }

  protected abstract readonly list: ListSync;

  protected abstract finding(): Finding<Row>;

  /** As the list has it, whatever is searched. */
  protected abstract known(id: string): Row | null;

  /** What was being read belongs to the record before. */
  protected abstract dropRead(): void;

  /** Unless it was read less than so many milliseconds ago. */
  protected abstract readSelected(recent?: number): void;

  /** To choose the selected record once more tries again a read that failed. */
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
