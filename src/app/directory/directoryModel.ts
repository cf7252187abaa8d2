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

/** Number of changed records from which the whole list is synced, because reading each record would take longer. */
const MOST_READS = 10;

/** Ms without typing after which the user counts as having finished. */
const TYPED = 1_000;
/**
 * Ms after the last typing during which Zoho is searched for missing records. Text can stay in an open panel all night,
 * and the whole company shares Zoho's daily request limit.
 */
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
  /** Records that the app created or changed in Zoho and must read again. */
  readonly due: DueReads<Row>;
  /**
   * Waits until the user stops typing before it searches Zoho. Continues when the user goes on to create a customer, so
   * that an existing one is still found.
   */
  private readonly waiting = new SingleTask();
  /** When the user last typed in this mode, or opened it. */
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

  /** True while Zoho is being searched, or about to be, for text that has no match here. */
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

  /** URL of the selected record in Zoho. Null in the demo. */
  get zohoAddress(): string | null {
    const { zoho } = this.surroundings.connection;
    return zoho && this.selected && this.ways.address(zoho, this.selected);
  }

  /** Resolves once the saved records are loaded, or known to be missing. */
  protected get loaded(): Promise<void> {
    return this.list.loaded;
  }

  /** Loads the saved records if necessary. For other modes that look something up here. */
  need(): void {
    this.list.need();
  }

  /** Latest known version of the record. Null if this computer doesn't have the record. */
  record(id: string): Row | null {
    return this.selectedID === id ? this.selected : this.index.row(id);
  }

  /** For editors in which the user chooses one of these records. */
  syncIfStale(): void {
    this.need();
    this.list.syncIfStale();
  }

  /** Called while another mode shows data from these records. */
  keepFresh(): void {
    this.need();
    this.list.keepFresh();
  }

  /** Waits for the saved records and looks only there, without a request to Zoho. */
  async find(id: string): Promise<Row | null> {
    this.need();
    await this.list.loaded;
    return this.index.row(id);
  }

  /** Reads the record from Zoho if this computer doesn't have it. Takes one request, however long the list is. */
  async readIfMissing(id: string, signal: AbortSignal): Promise<void> {
    if (!(await this.find(id))) await this.ask(id, signal);
  }

  /**
   * Reads the record from Zoho. Its response reaches the list through `applyRead`. A record that was deleted in Zoho is
   * removed from the list.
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

  /** Reads the record from Zoho, with one immediate retry. */
  async renew(id: string, signal: AbortSignal): Promise<void> {
    try {
      await this.ask(id, signal);
    } catch (error) {
      if (signal.aborted || !this.record(id)) throw error;
      await this.due.read(id);
      if (this.due.awaits(id)) throw error;
    }
  }

  /** Reads the records from Zoho that were created last. */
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

  /** Resets everything except the typed text. */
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

  /** Called every 30 s, because the panel may stay open for days. */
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

  /** Shows a record that the user has just saved. Cancels a running read of the record, whose response would be older. */
  showSaved(row: Row): void {
    const isNew = this.index.row(row.id) === null;
    if (row.id === this.selectedID) this.detail.reset();
    this.list.keep(row.id);
    this.accept(row);
    if (isNew) this.searchAgain();
    this.notify();
  }

  /**
   * Applies records that any feature has read from Zoho with a request sent `age` ms ago. Reads a record again if it
   * also changed here since then. Skips records with an unconfirmed save.
   */
  applyRead(rows: readonly Row[], age: number): void {
    const askedAt = clock.now() - Math.floor(age);
    for (const row of rows) {
      const known = this.record(row.id);
      if (known && this.isInDoubt(known)) continue;
      // A row of a list doesn't update the other details, so they keep their age.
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
   * Call after the app has created or changed a record in Zoho. Shows the `known` fields at once, then reads the
   * record. Running syncs can't undo the change. `settlingTime`: ms until Zoho has finished the change.
   */
  changedInZoho(id: string, known: Partial<Row> = {}, settlingTime = 0): void {
    if (!this.isLive) return;
    this.need();
    const isKnown = this.record(id) !== null || Object.keys(known).length > 0; // A row without a name is useless.
    if (isKnown) this.showSaved(this.rowOf(id, known));
    if (this.due.count < MOST_READS) this.due.add([id], settlingTime);
    else this.outdate();
  }

  /**
   * Call after the app has created a record in Zoho whose ID is unknown. The number is optional and helps to find the
   * record.
   */
  createdInZoho(number = ""): void {
    if (!this.isLive) return;
    this.need();
    this.list.readNewRecords(number);
  }

  /** Retries reading the records that the app has changed in Zoho. */
  readDue(): void {
    this.due.tryAgain();
  }

  cycleFilter(_isSecondary: boolean, _offset: -1 | 1): void {}

  /**
   * Copies what is known of the record at once, and tells the user that it is only a part. Once the record has been
   * read, copies all of it.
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

  /** For subclasses: called after records were added or updated. `before` is the previous index. */
  protected accepted(_rows: readonly Row[], _before: DirectoryIndex<Row>): void {}

  /** For subclasses: called when a changed record couldn't be read again. */
  protected notRead(_id: string, _why: string): void {}

  get index(): DirectoryIndex<Row> {
    return this.list.index;
  }

  /** Selects a record that another feature refers to, and reads it at once. */
  protected revealRow(row: Row): void {
    this.text = "";
    this.revealed = row;
    this.updateResults(row.id);
    this.refreshSelected(false);
  }

  /** A record that was opened from elsewhere in the app is always listed, unless a status filter is set. */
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

  /** Whether there is search text, and the user typed or opened this mode less than `span` ms ago. */
  private isSought(span: number): boolean {
    return this.text !== "" && this.isShown && isWithin(this.lookedAt, span);
  }

  private get looksInVain(): boolean {
    return this.isSought(LOOKS_FOR) && this.findsNothing;
  }

  /** Matches in a date don't count: the date 2026-04-04 contains the number 404. */
  private get findsNothing(): boolean {
    const { search } = this.ways;
    const undated = DirectoryIndex.of(search, this.results.map(search.undated));
    return !this.filteredOut && undated.search(this.text, 1).length === 0;
  }

  /** Searches Zoho for missing records once the user stops typing, so that no customer is created twice. */
  private waitForMore(): void {
    const done = () => {
      if (this.findsNothing) this.list.nothingFound();
      else if (this.index.named(this.text).length === 0) this.list.somethingFound();
    };
    this.waiting.start(signal => sleep(TYPED, signal), { done, failed: console.error });
  }

  /** Called after a sync. Keeps the selected record's details on screen until they have been read again. */
  private directoryReplaced(): void {
    const { revealed } = this;
    const isGone = revealed?.id === this.selectedID && this.detailError !== null && !this.index.row(revealed.id);
    if (isGone) this.revealed = null; // A new record may not be listed yet, but can be read without an error.
    this.searchAgain();
    const listed = this.results.find(row => row.id === this.selectedID);
    if (!listed) return;
    this.chosen = this.selected?.isDetail ? this.renewed(keepingLeftOut(this.selected, listed), listed) : listed;
    if (this.isShown) this.detail.readIfDue(listed);
  }

  /** Updates the details on screen with the fields of a newer list row. */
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

  /**
   * Decides by the list's row whether a read is due, because a sync may have brought a newer one than the details on
   * screen.
   */
  protected readSelected(recent?: number): void {
    if (this.isShown && this.selected) this.detail.readIfDue(this.index.row(this.selected.id) ?? this.selected, recent);
  }
}
