import { DirectoryIndex, type DirectoryRow } from "../../core/directory/directoryIndex";
import { keepingLeftOut } from "../../core/directory/leftOut";
import { checkCancellation } from "../../core/http/http";
import { passes } from "../../core/zoho/pagedList";
import { Errand } from "../http/errand";
import { inTurns } from "../http/inTurns";
import { clock, isWithin, Task } from "../http/runtime";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";
import { FRESH_FOR, ListSync } from "../zoho/listSync";
import { slippedRows } from "../zoho/slippedRows";
import type { DirectoryKind } from "./directoryKind";
import type { DirectoryStore } from "./directoryStore";

/** In milliseconds, for somebody who looks for one thing after the other in vain. */
const BETWEEN_LOOKS = 30_000;

/** Holds a directory and brings it, but not before it is needed. A sync that doesn't finish changes nothing. */
export class DirectorySync<Row extends DirectoryRow> extends ListSync {
  index: DirectoryIndex<Row>;
  private isNeeded = false;
  /** Saved here since the latest sync began, whose pages may be older. */
  private readonly kept = new Set<string>();
  private saving: Task | null = null;
  private readonly growing = new Errand();
  /** The names of new records that Zoho is being asked for. */
  private readonly missing = new Set<string>();
  private readonly looking = new Errand();
  /** When Zoho was last asked for what is new in a list that is too long to be read whole each time. */
  private lookedAt = Number.NEGATIVE_INFINITY;

  constructor(
    private readonly kind: DirectoryKind<Row>,
    private readonly store: DirectoryStore,
    connection: ConnectionModel,
    private readonly onReplaced: () => void,
    notify: () => void,
  ) {
    super(connection, notify);
    this.index = DirectoryIndex.of(kind.search, []);
  }

  /** Reads the saved directory, the first time. */
  need(): void {
    if (this.isNeeded || !this.connection.zoho) return;
    this.isNeeded = true;
    if (this.lastSync === null) this.loadSaved();
  }

  protected override get length(): number {
    return this.index.count;
  }

  override keepFresh(): void {
    super.keepFresh();
    this.lookForNews(FRESH_FOR);
  }

  /** Nothing is found for what somebody looks for. A colleague may have made it a moment ago. */
  nothingFound(): void {
    this.lookForNews(BETWEEN_LOOKS);
    this.notify();
  }

  get isLooking(): boolean {
    return this.looking.isUnderWay;
  }

  /** `nothingFound` would ask Zoho now. */
  get wouldLook(): boolean {
    return this.mayHaveNews(BETWEEN_LOOKS);
  }

  /** Takes a record that was read by itself. */
  accept(row: Row): void {
    this.index = this.index.with([row]);
  }

  /** Has records that were saved here stay as they are, at the next start too and whatever the sync under way brings. */
  keep(...ids: readonly string[]): void {
    for (const id of ids) this.kept.add(id);
    this.saving?.cancel();
    this.saving = new Task(async signal => {
      await this.loaded; // Without what is saved there would be less in its place.
      await this.save(signal).catch(error => {
        if (!signal.aborted) this.saveFailed(error);
      });
    });
  }

  /**
   * Gives what Zoho has more than this list, which takes one request however long that is. If `name` isn't empty, a record of
   * that name has to be there in the end. Where it can't be had so, the list is synced as soon as somebody needs it.
   */
  grow(name: string, onGrown: (rows: readonly Row[]) => void): void {
    const { kind, missing } = this;
    const { zoho } = this.connection;
    if (!zoho || this.has(name)) return;
    missing.add(name);
    const read = async (signal: AbortSignal) => {
      await this.loaded;
      // The first list of all may be on its way, and be older.
      return (this.lastSync !== null && (await kind.readNewest?.({ ...zoho, signal, now: clock.now }))) || null;
    };
    this.growing.start(read, {
      done: rows => {
        const made = rows?.filter(({ id }) => !this.index.row(id)) ?? [];
        if (made.length > 0) onGrown(made);
        if (!rows || ![...missing].every(each => each === "" || this.has(each))) this.outdate();
        missing.clear();
      },
      failed: () => this.outdate(),
    });
  }

  useDemo(): void {
    const now = clock.now();
    this.replace(DirectoryIndex.of(this.kind.search, this.kind.demo(now)), now);
  }

  override reset(): void {
    super.reset();
    this.saving?.cancel();
    this.growing.cancel();
    this.looking.cancel();
    this.lookedAt = Number.NEGATIVE_INFINITY;
    this.missing.clear();
    this.kept.clear();
    this.isNeeded = false;
    this.replace(DirectoryIndex.of(this.kind.search, []), null);
  }

  protected async load(zoho: ZohoAccess, signal: AbortSignal): Promise<void> {
    const { name, isRow, search } = this.kind;
    const saved = await this.store.load(name, isRow, zoho, signal);
    if (!saved) return;
    const index = await inTurns(DirectoryIndex.building(search, saved.rows), signal);
    checkCancellation(signal);
    this.replace(this.withLater(index, saved.syncedAt), saved.syncedAt);
  }

  protected async read({ client, organizationID }: ZohoAccess, signal: AbortSignal): Promise<void> {
    const { kind } = this;
    const startedAt = clock.now();
    this.kept.clear();
    const source = { client, organizationID, signal, now: clock.now };
    const read = await kind.readAll(source);
    const readAgain = async (row: Row) => keepingLeftOut(await kind.readDetail(source, row.id), row);
    const listed = [...read, ...(await slippedRows(this.index.rows, read, readAgain, signal))];
    const index = await inTurns(DirectoryIndex.building(kind.search, listed), signal);
    checkCancellation(signal);
    const syncedAt = clock.now();
    this.stopLoading();
    this.replace(this.withLater(index, startedAt), syncedAt);
    this.notify();
    await kind.note?.(index.searchOrder, signal);
    await this.save(signal);
  }

  /** What colleagues have made since. Where that is more than a page, the whole list is read. */
  private lookForNews(oldest: number): void {
    const { readNewest } = this.kind;
    const { zoho } = this.connection;
    if (!zoho || !readNewest || !this.mayHaveNews(oldest)) return;
    const began = clock.now();
    const { index: before } = this;
    this.looking.start(signal => readNewest({ ...zoho, signal, now: clock.now }), {
      done: rows => {
        this.lookedAt = began;
        if (rows.length > 0 && rows.every(({ id }) => this.index.row(id) === null)) this.outdate();
        // What has been read, saved or changed here since is newer.
        this.index = this.index.with(rows.filter(({ id }) => this.index.row(id) === before.row(id)));
        this.onReplaced();
      },
      failed: error => {
        this.notify();
        if (passes(error)) return; // It is asked again before long, which costs less than the whole list.
        this.lookedAt = began;
        this.outdate();
      },
    });
  }

  private mayHaveNews(oldest: number): boolean {
    const { connection, kind, lastSync, lookedAt } = this;
    const isRecent = [lastSync ?? 0, lookedAt].some(time => isWithin(time, oldest));
    const isBusy = this.isSyncing || this.isLoading || this.isLooking;
    return connection.zoho !== null && kind.readNewest !== undefined && lastSync !== null && !isRecent && !isBusy;
  }

  private has(name: string): boolean {
    const { text } = this.kind.identifier;
    return name !== "" && this.index.search(name, 1).some(row => text(row) === name);
  }

  /** A long list takes minutes. What was saved here, or read by itself after its page, stays. */
  private withLater(index: DirectoryIndex<Row>, listedAt: number): DirectoryIndex<Row> {
    const isLater = ({ id, fetchedAt }: Row) => fetchedAt > (index.row(id)?.fetchedAt ?? listedAt);
    return index.with(this.index.newerRows.filter(row => this.kept.has(row.id) || isLater(row)));
  }

  private async save(signal: AbortSignal): Promise<void> {
    const { index, lastSync: syncedAt } = this;
    const { zoho } = this.connection;
    if (!zoho || syncedAt === null) return;
    const { organizationID, region } = zoho;
    await this.store.save(this.kind.name, { organizationID, region, rows: index.rows, syncedAt }, signal);
  }

  private replace(index: DirectoryIndex<Row>, syncedAt: number | null): void {
    this.index = index;
    this.lastSync = syncedAt;
    this.onReplaced();
  }
}
