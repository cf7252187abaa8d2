import { DirectoryIndex, type DirectoryRow } from "../../core/directory/directoryIndex";
import { keepingLeftOut, knowingOnly } from "../../core/directory/leftOut";
import { sleep } from "../../core/http/http";
import type { FilterCycles } from "../../core/panel/panelView";
import { deepEqual } from "../../core/values/equal";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import { clock, isWithin, stopwatch, Task } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import { type Copier, copyWhole, inSentence } from "../panel/copier";
import { type Finding, RecordSearch, SEEN_FOR } from "../panel/recordSearch";
import { MOST_RESULTS, type SearchedRecords, type SearchPlace } from "../panel/searchedRecords";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { AppPlatform } from "../shell/platform";
import { DetailRead } from "./detailRead";
import type { DirectoryKind } from "./directoryKind";
import type { DirectoryStore } from "./directoryStore";
import { DirectorySync } from "./directorySync";
import { DueReads } from "./dueReads";

/** Of more changes at once, the list tells faster than a read of each. */
const MOST_READS = 10;

/** In milliseconds. Nobody types on after that. */
const TYPED = 1_000;
/** In milliseconds. A text may stand in an open panel all night, and Zoho's daily allowance is the whole company's. */
const LOOKS_FOR = 10 * 60_000;

export interface DirectorySurroundings {
  readonly store: DirectoryStore;
  readonly connection: ConnectionModel;
  readonly platform: AppPlatform;
  readonly copy: Copier;
}

/** The search mode of customers, or of a kind of documents: what is typed there, found and selected. */
export abstract class DirectoryModel<Row extends DirectoryRow> extends RecordSearch<Row> implements SearchedRecords {
  abstract readonly filterCycles: FilterCycles;
  /** A record that could be read before isn't in Zoho any more. */
  onGone: (id: string) => void = () => {};
  protected readonly list: DirectorySync<Row>;
  /** The group of records that is listed, or the empty text for all. */
  protected group: string;
  private readonly detail: DetailRead<Row>;
  /** What the app has had made or changed in Zoho. */
  readonly due: DueReads<Row>;
  /** Until nobody types on. Whoever has gone on to make a new customer is still to find one who is there. */
  private readonly waiting = new SingleTask();
  /** When somebody last typed something or came to what is typed. */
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

  /** What nobody finds here may be new in Zoho, which is asked for it now or as soon as nobody types on. */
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

  /** The selected record's page in Zoho. The demo's records have none. */
  get zohoAddress(): string | null {
    const { zoho } = this.surroundings.connection;
    return zoho && this.selected && this.ways.address(zoho, this.selected);
  }

  /** Done when the saved records are here, or known to be missing. */
  protected get loaded(): Promise<void> {
    return this.list.loaded;
  }

  /** For another mode that looks something up here. */
  need(): void {
    this.list.need();
  }

  /** As it is in sight, which may be newer than in the list. Null for one that this computer doesn't have. */
  record(id: string): Row | null {
    return this.selectedID === id ? this.selected : this.index.row(id);
  }

  /** For an editor that chooses among the records. */
  syncIfStale(): void {
    this.need();
    this.list.syncIfStale();
  }

  /** While somebody looks at a record of another mode that shows something of this one. */
  keepFresh(): void {
    this.need();
    this.list.keepFresh();
  }

  /** Among the records that this computer has, once they have been read. Zoho isn't asked. */
  async find(id: string): Promise<Row | null> {
    this.need();
    await this.list.loaded;
    return this.index.row(id);
  }

  /** Has Zoho asked for one that this computer doesn't have: one request, however long the list is. */
  async bring(id: string, signal: AbortSignal): Promise<void> {
    if (!(await this.find(id))) await this.ask(id, signal);
  }

  /** Has Zoho asked for a record as it is now. `hear` takes the answer. One that isn't there any more leaves the list. */
  async ask(id: string, signal: AbortSignal): Promise<void> {
    const { zoho } = this.surroundings.connection;
    try {
      if (zoho) await this.ways.readDetail({ ...zoho, signal, now: clock.now }, id);
    } catch (error) {
      if (error instanceof ZohoFailure && error.isMissing && !signal.aborted) this.notFound(id);
      throw error;
    }
  }

  /** The same, with a second try at once. */
  async renew(id: string, signal: AbortSignal): Promise<void> {
    try {
      await this.ask(id, signal);
    } catch (error) {
      if (signal.aborted || !this.record(id)) throw error;
      await this.due.read(id);
      if (this.due.awaits(id)) throw error;
    }
  }

  /** Has Zoho asked for the newest that it has. */
  protected async askNewest(signal: AbortSignal): Promise<void> {
    const { zoho } = this.surroundings.connection;
    const age = stopwatch();
    const newest = zoho && (await this.ways.readNewest?.({ ...zoho, signal, now: clock.now, urgency: "asked" }));
    this.hear(newest ?? [], age());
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

  /** Keeps only what is typed. */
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

  /** A panel may stay open for days. */
  refreshVisible(): void {
    if (!this.isShown || this.needsAccess) return;
    this.due.tryAgain();
    this.list.keepFresh();
    if (this.looksInVain) this.list.nothingFound();
    this.readSelected(SEEN_FOR);
  }

  refreshSelected(isAsked = true): void {
    if (this.selected) this.detail.read(this.selected, { isAsked });
  }

  /** Shows a record as somebody has just saved it here. What is being read of it is older. */
  showSaved(row: Row): void {
    const isNew = this.index.row(row.id) === null;
    if (row.id === this.selectedID) this.detail.reset();
    this.list.keep(row.id);
    this.accept(row);
    if (isNew) this.searchAgain();
    this.notify();
  }

  /**
   * Takes what another feature has read of some records, that many milliseconds after it has asked. Where something else has
   * come here since then nobody knows which is newer, so the record is read once more. One that a save has left in doubt stays
   * so until its own read.
   */
  hear(rows: readonly Row[], age: number): void {
    const askedAt = clock.now() - Math.floor(age);
    for (const row of rows) {
      const known = this.record(row.id);
      if (known && this.isInDoubt(known)) continue;
      // The rest of what is in sight is as old as it was.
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
   * The app has had this record made or changed in Zoho. It is in the list at once, with what is `known` of it, and as Zoho
   * has it as soon as that has been read. No list from before takes it out again. `settlingTime` is as for `DueReads.add`.
   */
  changedInZoho(id: string, known: Partial<Row> = {}, settlingTime = 0): void {
    if (!this.isLive) return;
    this.need();
    const isKnown = this.record(id) !== null || Object.keys(known).length > 0; // Nobody can use a row without a name.
    if (isKnown) this.showSaved(this.rowOf(id, known));
    if (this.due.count < MOST_READS) this.due.add([id], settlingTime);
    else this.outdate();
  }

  /** The same for something new of which no ID is known, but perhaps the number. */
  grownInZoho(number = ""): void {
    if (!this.isLive) return;
    this.need();
    this.list.grow(number);
  }

  /** Tries again what such a change has left to be read. */
  readDue(): void {
    this.due.tryAgain();
  }

  cycleFilter(_isSecondary: boolean, _offset: -1 | 1): void {}

  /** Whoever is quicker than Zoho gets what the list has of the record, is told so, and then gets all of it. */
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
    if (this.due.awaits(id)) return; // It may be too new.
    this.list.remove(id);
    this.onGone(id);
  }

  private outdate(): void {
    this.list.outdate();
    if (this.isShown) this.list.syncIfStale();
  }

  protected get isLive(): boolean {
    return this.surroundings.connection.zoho !== null;
  }

  protected rowOf(id: string, known: Partial<Row>): Row {
    return knowingOnly(this.ways.bare(id, clock.now()), known);
  }

  protected isInDoubt(_row: Row): boolean {
    return false;
  }

  /** Something newer is known of these than `before`. */
  protected accepted(_rows: readonly Row[], _before: DirectoryIndex<Row>): void {}

  /** For what says that a record is still to be read. */
  protected notRead(_id: string, _why: string): void {}

  get index(): DirectoryIndex<Row> {
    return this.list.index;
  }

  /** Selects a record that another feature names, and reads it at once. */
  protected revealRow(row: Row): void {
    this.text = "";
    this.revealed = row;
    this.updateResults(row.id);
    this.refreshSelected(false);
  }

  /** What was revealed is listed whether the directory has it or not, but not among those of a status. */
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

  /** Somebody looks for what is typed, and has come to it within that time. */
  private isSought(span: number): boolean {
    return this.text !== "" && this.isShown && isWithin(this.lookedAt, span);
  }

  private get looksInVain(): boolean {
    return this.isSought(LOOKS_FOR) && this.findsNothing;
  }

  /** Or only what has the text in its date, as 2026-04-04 has the number 404. */
  private get findsNothing(): boolean {
    const { search } = this.ways;
    const undated = DirectoryIndex.of(search, this.results.map(search.undated));
    return !this.filteredOut && undated.search(this.text, 1).length === 0;
  }

  /** Whoever finds nobody makes a second customer. But most are still typing. */
  private waitForMore(): void {
    const done = () => {
      if (this.findsNothing) this.list.nothingFound();
      else if (this.index.named(this.text).length === 0) this.list.somethingFound();
    };
    this.waiting.start(signal => sleep(TYPED, signal), { done, failed: console.error });
  }

  /** What was read of the selected record by itself stays in sight until it has been read again. */
  private directoryReplaced(): void {
    const { revealed } = this;
    const isGone = revealed?.id === this.selectedID && this.detailError !== null && !this.index.row(revealed.id);
    if (isGone) this.revealed = null; // A new record may only not be listed yet, but it can be read.
    this.searchAgain();
    const listed = this.results.find(row => row.id === this.selectedID);
    if (!listed) return;
    this.chosen = this.selected?.isDetail ? this.renewed(keepingLeftOut(this.selected, listed), listed) : listed;
    if (this.isShown) this.detail.readIfDue(listed);
  }

  /** With all that a newer row of the list has. */
  private renewed(seen: Row, listed: Row): Row {
    if (listed === seen || listed.fetchedAt < seen.fetchedAt) return seen;
    const news = this.ways.listed.filter(field => listed[field] !== null).map(field => [field, listed[field]]);
    return { ...seen, ...Object.fromEntries(news) };
  }

  /** It keeps its place among the results, whatever has changed in it. */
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

  /** A sync may have brought a newer row than what is in sight. */
  protected readSelected(recent?: number): void {
    if (this.isShown && this.selected) this.detail.readIfDue(this.index.row(this.selected.id) ?? this.selected, recent);
  }
}
