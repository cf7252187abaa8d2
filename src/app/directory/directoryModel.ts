import { DirectoryIndex, type DirectoryRow } from "../../core/directory/directoryIndex";
import { keepingLeftOut, knowingOnly } from "../../core/directory/leftOut";
import { sleep } from "../../core/http/http";
import type { FilterCycles } from "../../core/panel/panelView";
import { deepEqual } from "../../core/values/equal";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import { clock, isWithin, stopwatch, Task } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import { type Copier, copyWhole, inSentence } from "../panel/copier";
import { type Finding, REFRESH_AFTER, RecordSearch } from "../panel/recordSearch";
import { MOST_RESULTS, type SearchedRecords, type SearchPlace } from "../panel/searchedRecords";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { AppPlatform } from "../shell/platform";
import { DetailRead } from "./detailRead";
import type { DirectoryKind } from "./directoryKind";
import type { DirectoryStore } from "./directoryStore";
import { DirectorySync } from "./directorySync";
import { DueReads } from "./dueReads";

/** If at least this many changed records have to be read, the whole list is synced instead, because that is faster. */
const MOST_READS = 10;

/** Ms to wait after the last key press before searching Zoho for records that this computer doesn't have. */
const TYPED = 1_000;
/** Repeated searches in Zoho stop this many ms after the last key press, because Zoho limits the requests per day. */
const LOOKS_FOR = 10 * 60_000;

export interface DirectorySurroundings {
  readonly store: DirectoryStore;
  readonly connection: ConnectionModel;
  readonly platform: AppPlatform;
  readonly copy: Copier;
}

/** Search mode for customers or for one kind of document: the query, the results and the selected record. */
export abstract class DirectoryModel<Row extends DirectoryRow> extends RecordSearch<Row> implements SearchedRecords {
  abstract readonly filterCycles: FilterCycles;
  /** Called when a record turns out to have been deleted in Zoho. */
  onDeleted: (id: string) => void = () => {};
  protected readonly list: DirectorySync<Row>;
  /** Filter of the list, such as a status. Empty for all records. */
  protected group: string;
  private readonly detail: DetailRead<Row>;
  /** Records that have to be read again, for example because the app has changed them in Zoho. */
  readonly due: DueReads<Row>;
  /**
   * Task that searches Zoho once the user stops typing. It also runs while the user creates a customer, to find an
   * existing one.
   */
  private readonly waiting = new SingleTask();
  /** Time at which the user last typed a search here, or opened this search mode. */
  private lookedAt = Number.NEGATIVE_INFINITY;

  constructor(
    private readonly ways: DirectoryKind<Row>,
    private readonly surroundings: DirectorySurroundings,
    notify: () => void,
  ) {
    super(notify);
    this.group = ways.firstGroup;
    const { store, connection } = surroundings;
    const replaced = () => this.directoryReplaced();
    const accepted = (rows: readonly Row[], before: DirectoryIndex<Row>) => this.accepted(rows, before);
    this.list = new DirectorySync(ways, store, connection, replaced, accepted, notify);
    const missing = (id: string) => this.notFound(id);
    this.detail = new DetailRead(ways, connection, row => this.accept(row), notify, missing);
    this.due = new DueReads(ways, connection, {
      row: id => this.index.row(id),
      paneRead: async id => void (id === this.selectedID && (await this.detail.settled)),
      read: row => this.showSaved(row),
      failed: (id, why) => this.notRead(id, why),
    });
  }

  override get place(): SearchPlace {
    return { ...super.place, status: this.group };
  }

  get count(): number {
    return this.index.count;
  }

  get records(): readonly Row[] {
    return this.index.rows;
  }

  get lastSync(): number | null {
    return this.list.lastSync;
  }

  get hasDirectory(): boolean {
    return this.lastSync !== null;
  }

  get isLoading(): boolean {
    return this.list.isLoading;
  }

  get areComing(): boolean {
    return this.isLooking || (this.count === 0 && (this.isLoading || this.isSyncing));
  }

  /** True while Zoho is being searched, or soon will be, because no record on this computer matches the typed text. */
  get isLooking(): boolean {
    const { isLooking, wouldLook } = this.list;
    return this.results.length === 0 && this.looksInVain && (isLooking || (this.waiting.isUnderWay && wouldLook));
  }

  get isRefreshing(): boolean {
    return this.detail.isRefreshing || this.surroundings.connection.savesOf(this.selectedID) !== null;
  }

  get isRenewed(): boolean {
    return this.detail.isRenewed;
  }

  get detailError(): string | null {
    return this.detail.error;
  }

  get needsAccess(): boolean {
    return this.list.isDenied || this.detail.isDenied;
  }

  /** URL of the selected record in Zoho. Null if no record is selected, and in the demo. */
  get zohoAddress(): string | null {
    const { zoho } = this.surroundings.connection;
    return zoho && this.selected && this.ways.address(zoho, this.selected);
  }

  /** Resolves once the records saved on this computer are loaded. Call `need` first to start loading them. */
  protected get loaded(): Promise<void> {
    return this.list.loaded;
  }

  /** Loads the records saved on this computer, unless they are already loaded. Call this before looking up a record. */
  need(): void {
    this.list.need();
  }

  /** Latest known version of the record. Null if this computer doesn't have the record. */
  record(id: string): Row | null {
    return this.selectedID === id ? this.selected : this.index.row(id);
  }

  /**
   * Loads the saved records, and syncs them with Zoho if they are old. Called when the user opens an editor in which
   * one of them can be chosen.
   */
  syncIfStale(): void {
    this.need();
    this.list.syncIfStale();
  }

  /**
   * Loads the saved records, and syncs them with Zoho if they are old. Called regularly while the app shows data from
   * them.
   */
  keepFresh(): void {
    this.need();
    this.list.keepFresh();
  }

  /** Finds a record among those saved on this computer, without a request to Zoho. */
  async find(id: string): Promise<Row | null> {
    this.need();
    await this.list.loaded;
    return this.index.row(id);
  }

  /** Reads the record from Zoho if this computer doesn't have it. */
  async readIfMissing(id: string, signal: AbortSignal): Promise<void> {
    if (!(await this.find(id))) await this.ask(id, signal);
  }

  /**
   * Reads the record from Zoho, after which `applyRead` updates the list. If the record was deleted in Zoho, removes it
   * from the list.
   */
  async ask(id: string, signal: AbortSignal): Promise<void> {
    const { zoho } = this.surroundings.connection;
    try {
      if (zoho) await this.ways.readDetail({ ...zoho, signal, now: clock.now }, id);
    } catch (error) {
      if (error instanceof ZohoFailure && error.isMissing && !signal.aborted) this.notFound(id);
      throw error;
    }
  }

  /** Reads the record from Zoho. If that fails for a record that this computer already has, retries once. */
  async renew(id: string, signal: AbortSignal): Promise<void> {
    try {
      await this.ask(id, signal);
    } catch (error) {
      if (signal.aborted || !this.record(id)) throw error;
      await this.due.read(id);
      if (this.due.awaits(id)) throw error;
    }
  }

  /** Reads the most recently created records from Zoho. */
  protected async askNewest(signal: AbortSignal): Promise<void> {
    const { zoho } = this.surroundings.connection;
    const age = stopwatch();
    const newest = zoho && (await this.ways.readNewest?.({ ...zoho, signal, now: clock.now, urgency: "asked" }));
    this.applyRead(newest ?? [], age());
  }

  shown(): void {
    this.isShown = true;
    this.lookedAt = clock.now();
    this.need();
    this.due.tryAgain();
    this.list.syncIfStale();
    this.readSelected();
  }

  hidden(): void {
    this.isShown = false;
    this.detail.cancel();
  }

  useDemo(): void {
    this.list.useDemo();
  }

  override goBackTo(place: SearchPlace): void {
    this.group = place.status ?? this.ways.firstGroup;
    super.goBackTo(place);
  }

  /** Clears all records, and resets the search except for the typed text. */
  reset(): void {
    this.group = this.ways.firstGroup;
    this.revealed = null;
    this.awaitedID = null;
    this.due.reset();
    this.list.reset();
  }

  override search(text: string): void {
    this.lookedAt = clock.now();
    super.search(text);
  }

  showAll(): void {
    this.group = "";
    this.updateResults(null);
  }

  /**
   * Updates the list and the selected record if they are old. Called every 30 s, because the panel may stay open for
   * days.
   */
  refreshVisible(): void {
    if (!this.isShown || this.needsAccess) return;
    this.due.tryAgain();
    this.list.keepFresh();
    if (this.looksInVain) this.list.nothingFound();
    this.readSelected(REFRESH_AFTER);
  }

  refreshSelected(isAsked = true): void {
    if (this.selected) this.detail.read(this.selected, { isAsked });
  }

  /**
   * Shows a new version of a record and saves it to disk. Cancels a running read of the record, whose response could be
   * older.
   */
  showSaved(row: Row): void {
    const isNew = this.index.row(row.id) === null;
    if (row.id === this.selectedID) this.detail.reset();
    this.list.keep(row.id);
    this.accept(row);
    if (isNew) this.searchAgain();
    this.notify();
  }

  /** Updates the list with records that were read from Zoho. `age` is the number of ms since the request was sent. */
  applyRead(rows: readonly Row[], age: number): void {
    const askedAt = clock.now() - Math.floor(age);
    for (const row of rows) {
      const known = this.record(row.id);
      if (known && this.isInDoubt(known)) continue;
      // A row of Zoho's list updates only some fields, so the record keeps the time at which all details were read.
      const rest = known?.isDetail && !row.isDetail ? { isDetail: true, fetchedAt: known.fetchedAt } : {};
      const now = { ...keepingLeftOut(row, known), ...rest };
      if (known && deepEqual({ ...now, fetchedAt: known.fetchedAt }, known)) continue;
      if (known && known.fetchedAt > askedAt) this.due.add([row.id]);
      else this.accept(now);
      if (!known) this.searchAgain();
      this.notify();
    }
  }

  /**
   * Shows the `known` fields of a record that the app has changed in Zoho, then reads the complete record after
   * `settlingTime` ms.
   */
  changedInZoho(id: string, known: Partial<Row> = {}, settlingTime = 0): void {
    if (!this.isLive) return;
    this.need();
    const isKnown = this.record(id) !== null || Object.keys(known).length > 0; // A row without a name is useless.
    if (isKnown) this.showSaved(this.rowOf(id, known));
    if (this.due.count < MOST_READS) this.due.add([id], settlingTime);
    else this.outdate();
  }

  /** Reads new records from Zoho, because the app has created one whose ID is unknown. Pass its number if it is known. */
  createdInZoho(number = ""): void {
    if (!this.isLive) return;
    this.need();
    this.list.readNewRecords(number);
  }

  /** Reads changed records again if an earlier attempt has failed. */
  readDue(): void {
    this.due.tryAgain();
  }

  cycleFilter(_isSecondary: boolean, _offset: -1 | 1): void {}

  /**
   * Copies the record's details. If some aren't loaded yet, copies the known ones, tells the user, and copies the
   * complete text once it is loaded.
   */
  copySelection(): void {
    const { selected, isLive, ways } = this;
    const { label } = ways.summary;
    const isWhole = !selected || selected.isDetail || !isLive;
    const part = { label: `Only part of the ${inSentence(label)}`, settled: this.detail.settled };
    this.copyText(ways.summary, isWhole ? null : part);
  }

  copyIdentifier(): void {
    this.copyText(this.ways.identifier);
  }

  private copyText({ label, text }: DirectoryKind<Row>["summary"], part: Parameters<typeof copyWhole>[3] = null): void {
    const { copy, connection } = this.surroundings;
    const { selectedID: id } = this;
    const textNow = () => (this.selected && this.selectedID === id ? text(this.selected) : null);
    copyWhole(copy, label, textNow, connection.unsavedIn(id, label) ?? part);
  }

  openSelectedInZoho(): void {
    const address = this.zohoAddress;
    if (address) new Task(() => this.surroundings.platform.openURL(address));
  }

  protected notFound(id: string): void {
    if (this.due.awaits(id)) return; // A record that was just created may not be readable yet.
    this.list.remove(id);
    this.onDeleted(id);
  }

  private outdate(): void {
    this.list.outdate();
    if (this.isShown) this.list.syncIfStale();
  }

  protected get isLive(): boolean {
    return this.surroundings.connection.zoho !== null;
  }

  protected rowOf(id: string, known: Partial<Row>): Row {
    return knowingOnly(this.ways.recordWithIDOnly(id, clock.now()), known);
  }

  protected isInDoubt(_row: Row): boolean {
    return false;
  }

  /** Subclasses override this to react to added or updated records. `_before` is the index without these changes. */
  protected accepted(_rows: readonly Row[], _before: DirectoryIndex<Row>): void {}

  /** Subclasses override this to react when a changed record couldn't be read again. */
  protected notRead(_id: string, _why: string): void {}

  get index(): DirectoryIndex<Row> {
    return this.list.index;
  }

  /** Selects a record that the user opened from another part of the app, and reads it at once. */
  protected revealRow(row: Row): void {
    this.text = "";
    this.revealed = row;
    this.updateResults(row.id);
    this.refreshSelected(false);
  }

  /**
   * Searches the records. A record that was opened from another part of the app is listed first, unless a status filter
   * is set.
   */
  protected finding(): Finding<Row> {
    const { index, group, revealed, text } = this;
    return {
      filter: group,
      found: index.search(text, MOST_RESULTS, group),
      first: revealed && group === "" ? (index.row(revealed.id) ?? revealed) : null,
      filteredOut: index.filteredOut(text, group),
      named: () => index.named(text),
      hides: () => index.search(text, 1).length > 0,
    };
  }

  override updateResults(...how: Parameters<RecordSearch<Row>["updateResults"]>): void {
    super.updateResults(...how);
    this.waiting.cancel();
    if (this.isSought(this.results.length > 0 ? TYPED : LOOKS_FOR)) this.waitForMore();
  }

  /** True if a search is on screen, and the user typed or opened it less than `span` ms ago. */
  private isSought(span: number): boolean {
    return this.text !== "" && this.isShown && isWithin(this.lookedAt, span);
  }

  private get looksInVain(): boolean {
    return this.isSought(LOOKS_FOR) && this.findsNothing;
  }

  /** True if nothing matches the typed text. Matches in a date are ignored: the date 2026-04-04 contains the number 404. */
  private get findsNothing(): boolean {
    const { search } = this.ways;
    const undated = DirectoryIndex.of(search, this.results.map(search.undated));
    return !this.filteredOut && undated.search(this.text, 1).length === 0;
  }

  /**
   * Reads new records from Zoho once the user stops typing, if the typed name is unknown. A colleague may just have
   * created the record.
   */
  private waitForMore(): void {
    const done = () => {
      if (this.findsNothing) this.list.nothingFound();
      else if (this.index.named(this.text).length === 0) this.list.somethingFound();
    };
    this.waiting.start(signal => sleep(TYPED, signal), { done, failed: console.error });
  }

  /** Updates the results after a sync. Keeps the selected record's details on screen until they have been read again. */
  private directoryReplaced(): void {
    const { revealed } = this;
    const isGone = revealed?.id === this.selectedID && this.detailError !== null && !this.index.row(revealed.id);
    if (isGone) this.revealed = null; // An unlisted record counts as deleted only if it can't be read either, because the list may still lack a new record.
    this.searchAgain();
    const listed = this.results.find(row => row.id === this.selectedID);
    if (!listed) return;
    this.chosen = this.selected?.isDetail ? this.renewed(keepingLeftOut(this.selected, listed), listed) : listed;
    if (this.isShown) this.detail.readIfDue(listed);
  }

  /** Updates the details on screen with newer values from Zoho's list. */
  private renewed(seen: Row, listed: Row): Row {
    if (listed === seen || listed.fetchedAt < seen.fetchedAt) return seen;
    const news = this.ways.listed.filter(field => listed[field] !== null).map(field => [field, listed[field]]);
    return { ...seen, ...Object.fromEntries(news) };
  }

  /** Updates a record without moving it in the results. */
  private accept(read: Row): void {
    const revealed = this.revealed?.id === read.id ? this.revealed : null;
    this.list.accept(keepingLeftOut(read, revealed));
    const row = this.index.row(read.id) ?? read;
    if (revealed) this.revealed = row;
    this.results = this.results.map(result => (result.id === row.id ? row : result));
    if (row.id === this.selectedID) this.chosen = row;
  }

  protected known(id: string): Row | null {
    return this.index.row(id);
  }

  protected dropRead(): void {
    this.detail.reset();
  }

  /** Reads the selected record again if it is outdated. A sync may have updated the list but not the details on screen. */
  protected readSelected(recent?: number): void {
    if (this.isShown && this.selected) this.detail.readIfDue(this.index.row(this.selected.id) ?? this.selected, recent);
  }
}
