import { DirectoryIndex, type DirectoryRow } from "../../core/directory/directoryIndex";
import { keepingLeftOut } from "../../core/directory/leftOut";
import { checkCancellation } from "../../core/http/http";
import { deepEqual } from "../../core/values/equal";
import type { Changes } from "../../core/zoho/pagedList";
import { inTurns } from "../http/inTurns";
import { clock, Task } from "../http/runtime";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";
import { type ListAge, type ListSource, ListSync } from "../zoho/listSync";
import { slippedRows } from "../zoho/slippedRows";
import type { DirectoryKind } from "./directoryKind";
import type { DirectoryStore } from "./directoryStore";

/** If more records than this have been updated, the search index is rebuilt, because further updates would be slow. */
const MOST_NEWER = 500;

/** Loads the saved records of one kind, such as invoices, and syncs them with Zoho. A failed sync leaves them unchanged. */
export class DirectorySync<Row extends DirectoryRow> extends ListSync {
  index: DirectoryIndex<Row>;
  private isNeeded = false;
  /**
   * IDs of records that were updated in the app since the latest sync began. Zoho's responses to that sync may contain
   * older versions.
   */
  private readonly kept = new Set<string>();
  private saving: Task | null = null;
  /** Numbers or names of new records that are being looked for in Zoho. */
  private readonly missing = new Set<string>();

  constructor(
    private readonly kind: DirectoryKind<Row>,
    private readonly store: DirectoryStore,
    connection: ConnectionModel,
    private readonly onReplaced: () => void,
    /** Called after records were added or updated. `before` is the index without these changes. */
    private readonly onAccepted: (rows: readonly Row[], before: DirectoryIndex<Row>) => void,
    notify: () => void,
  ) {
    super(connection, notify);
    this.index = DirectoryIndex.of(kind.search, []);
  }

  /** Loads the saved records on the first call. */
  need(): void {
    if (this.isNeeded || !this.connection.zoho) return;
    this.isNeeded = true;
    if (this.lastSync === null) this.loadSaved();
  }

  protected override get length(): number {
    return this.index.count;
  }

  /** Adds or updates single records. */
  accept(...rows: readonly Row[]): void {
    const before = this.index;
    this.index = before.with(rows);
    this.onAccepted(rows, before);
  }

  /**
   * Changes the records saved on this computer when Zoho doesn't report the change. For example, a customer's new name
   * is added to existing documents.
   */
  async amend(amended: (row: Row) => Row): Promise<void> {
    this.need();
    await this.loaded;
    await this.looking.settled; // A running check for changes would skip records that are amended meanwhile.
    const { syncing } = this;
    this.change(amended);
    await syncing?.done; // Pages of a running sync may be older than the change.
    if (syncing) this.change(amended);
  }

  /** Removes a record that was deleted in Zoho. Results on screen keep it until the next search. */
  remove(id: string): void {
    this.index = this.index.without(id);
  }

  /** Saves the list to disk after these records have changed. A running sync can't replace them with older versions. */
  keep(...ids: readonly string[]): void {
    for (const id of ids) this.kept.add(id);
    this.saveSoon();
  }

  private saveSoon(): void {
    this.saving?.cancel();
    this.saving = new Task(async signal => {
      await this.loaded; // Saving before the file has been loaded would overwrite it with fewer records.
      await this.save(signal).catch(error => {
        if (!signal.aborted) this.saveFailed(error);
      });
    });
  }

  /**
   * Reads new records from Zoho. If none of them has the number or name `name`, the whole list is synced when next
   * needed.
   */
  readNewRecords(name: string): void {
    if (!this.connection.zoho || this.has(name)) return;
    this.missing.add(name);
    this.onceLoaded(() => this.catchUp());
  }

  useDemo(): void {
    const now = clock.now();
    this.replace(DirectoryIndex.of(this.kind.search, this.kind.demo(now)), { syncedAt: now });
  }

  override reset(): void {
    super.reset();
    this.saving?.cancel();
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
    const { syncedAt, wholeAt, changedAt } = saved;
    this.replace(this.withLater(index, syncedAt), { syncedAt, wholeAt, changedAt });
  }

  protected async read(source: ListSource): Promise<void> {
    const { kind } = this;
    const { signal } = source;
    const startedAt = clock.now();
    this.kept.clear();
    const searchable = async (rows: readonly Row[]) => {
      const index = await inTurns(DirectoryIndex.building(kind.search, rows), signal);
      checkCancellation(signal);
      return this.withLater(index, startedAt);
    };
    let changedAt: number | null = null;
    const read = await kind.readAll(source, {
      begun: time => {
        changedAt = time;
      },
      arrived: async rows => {
        if (this.age === null && !this.isLoading) this.replace(await searchable(rows), null);
      },
    });
    const readAgain = async (row: Row) =>
      keepingLeftOut(await kind.readDetail({ ...source, urgency: "list" }, row.id), row);
    const index = await searchable([...read, ...(await slippedRows(this.index.rows, read, readAgain, signal))]);
    this.stopLoading();
    const { index: before } = this;
    this.replace(index, this.wholeAge(changedAt, read.length));
    this.onAccepted(read, before);
    this.notify();
    await kind.note?.(index.searchOrder, signal);
    await this.save(signal);
  }

  /**
   * Reads the changes from Zoho. Saves them to disk only if there are many, because a few are quickly read again at the
   * next start.
   */
  protected override async readNews(source: ListSource, since: number | null): Promise<number | null> {
    const { signal } = source;
    const { index: before, kind } = this;
    const isKnown = (row: Row) => {
      const known = this.index.row(row.id);
      return known !== null && deepEqual({ ...row, fetchedAt: known.fetchedAt }, known);
    };
    const changes = since === null ? await this.newest(source) : await kind.readChanged(source, since, isKnown);
    checkCancellation(signal);
    if (!changes) return null;
    // Skips records that were read or saved here meanwhile, because those are newer.
    const rows = changes.rows.filter(row => !isKnown(row) && this.index.row(row.id) === before.row(row.id));
    this.accept(...rows);
    this.replace(this.index, this.age);
    if (this.index.newerRows.length > MOST_NEWER) {
      const began = clock.now() - 1;
      const index = await inTurns(DirectoryIndex.building(kind.search, this.index.rows), signal);
      checkCancellation(signal);
      this.replace(this.withLater(index, began), this.age);
      await this.save(signal);
    }
    return changes.changedAt;
  }

  protected override get knowsNewest(): boolean {
    return this.kind.readNewest !== undefined;
  }

  /**
   * Reads the most recently created records from Zoho. Null if this computer lacks all of them, because it may lack
   * older ones too.
   */
  private async newest(source: ListSource): Promise<Changes<Row> | null> {
    const rows = (await this.kind.readNewest?.(source)) ?? [];
    return rows.length > 0 && rows.every(({ id }) => !this.index.row(id)) ? null : { rows, changedAt: 0 };
  }

  protected override caughtUp(): void {
    if ([...this.missing].some(name => name !== "" && !this.has(name))) this.outdate();
    this.missing.clear();
  }

  private has(name: string): boolean {
    const { text } = this.kind.identifier;
    return name !== "" && this.index.search(name, 1).some(row => text(row) === name);
  }

  /** Adds records to `index` that were saved or read individually while the list was being read, which can take minutes. */
  private withLater(index: DirectoryIndex<Row>, listedAt: number): DirectoryIndex<Row> {
    const isLater = ({ id, fetchedAt }: Row) => fetchedAt > (index.row(id)?.fetchedAt ?? listedAt);
    return index.with(this.index.newerRows.filter(row => this.kept.has(row.id) || isLater(row)));
  }

  private change(amended: (row: Row) => Row): void {
    const rows = this.index.rows.filter(row => amended(row) !== row);
    if (rows.length === 0) return;
    this.replace(this.index.with(rows.map(amended)), this.age);
    this.saveSoon();
  }

  private async save(signal: AbortSignal): Promise<void> {
    const { index, age } = this;
    const { zoho } = this.connection;
    if (!zoho || !age) return;
    const { organizationID, region } = zoho;
    await this.store.save(this.kind.name, { organizationID, region, rows: index.rows, ...age }, signal);
  }

  private replace(index: DirectoryIndex<Row>, age: ListAge | null): void {
    this.index = index;
    this.age = age;
    this.onReplaced();
  }
}
