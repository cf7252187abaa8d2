import { buildingCatalog, type Catalog } from "../../core/catalog/catalog";
import { readCatalog } from "../../core/catalog/catalogReads";
import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { describe } from "../../core/values/errors";
import { inTurns } from "../http/inTurns";
import { clock, isWithin, Task } from "../http/runtime";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";
import type { PreferencesModel } from "../storage/preferencesModel";
import type { CatalogModel } from "./catalogModel";
import type { CatalogStore } from "./catalogStore";

const FRESH_FOR = 30 * 60_000;
const BETWEEN_ATTEMPTS = 60_000;

/** Brings the catalog: from this computer at the start, from Zoho when it is old or somebody asks. */
export class CatalogSync {
  /** When the catalog in use was read from Zoho. */
  lastSync: number | null = null;
  /** Why the last sync failed. */
  notice: string | null = null;
  private lastAttempt = Number.NEGATIVE_INFINITY;
  /** A task that was cancelled is no longer one of these, and changes nothing. */
  private loading: Task | null = null;
  private syncing: Task | null = null;

  constructor(
    private readonly catalog: CatalogModel,
    readonly store: CatalogStore,
    private readonly connection: ConnectionModel,
    private readonly preferences: PreferencesModel,
    private readonly notify: () => void,
  ) {}

  get isLoading(): boolean {
    return this.loading !== null;
  }

  get isSyncing(): boolean {
    return this.syncing !== null;
  }

  get canSync(): boolean {
    return this.connection.zoho !== null && !this.isSyncing;
  }

  loadSaved(): void {
    const { zoho } = this.connection;
    if (!zoho) return;
    this.stopLoading();
    this.loading = new Task(async signal => {
      try {
        await this.load(zoho, signal);
      } finally {
        if (!signal.aborted) this.loading = null;
        this.notify();
      }
    });
  }

  sync(): void {
    const { zoho } = this.connection;
    if (!zoho || this.isSyncing) return;
    this.lastAttempt = clock.now();
    this.notice = null;
    this.syncing = new Task(async signal => {
      const problem = await this.read(zoho, signal).then(() => null, describe);
      if (signal.aborted) return;
      this.notice = problem;
      this.syncing = null;
      this.notify();
    });
    this.notify();
  }

  syncIfMissing(): void {
    this.syncIf(() => this.lastSync === null);
  }

  syncIfStale(): void {
    const isFresh = () => this.lastSync !== null && isWithin(this.lastSync, FRESH_FOR);
    this.syncIf(() => !isFresh() && !isWithin(this.lastAttempt, BETWEEN_ATTEMPTS));
  }

  /** The sync under way has asked for what was chosen before, so nothing changes while it runs. */
  setIncludeComposite(includeComposite: boolean): void {
    if (this.isSyncing) return;
    this.preferences.change({ includeComposite });
    this.sync();
  }

  /** Nothing that is under way lands after this, neither in the app nor on the computer. */
  reset(): void {
    this.stopLoading();
    this.syncing?.cancel();
    this.syncing = null;
    this.lastSync = null;
    this.lastAttempt = Number.NEGATIVE_INFINITY;
    this.notice = null;
  }

  /** Only the saved catalog can tell whether a sync is needed. */
  private syncIf(isNeeded: () => boolean): void {
    const { loading } = this;
    if (loading) void loading.done.then(() => loading.isCancelled || this.syncIf(isNeeded));
    else if (isNeeded()) this.sync();
  }

  private async load({ organizationID, region }: ZohoAccess, signal: AbortSignal): Promise<void> {
    const saved = await this.store.load(organizationID, region, signal);
    if (!saved) return;
    const catalog = await inTurns(this.readyToSearch(buildingCatalog(saved.items, saved)), signal);
    checkCancellation(signal);
    this.lastSync = saved.syncedAt;
    this.catalog.replace(catalog);
  }

  private async read({ client, organizationID, region }: ZohoAccess, signal: AbortSignal): Promise<void> {
    const includesComposite = this.preferences.current.includeComposite;
    const items = await readCatalog({ client, organizationID, signal, now: clock.now }, includesComposite);
    const building = buildingCatalog(items, { before: this.catalog.current });
    const catalog = await inTurns(this.readyToSearch(building), signal);
    checkCancellation(signal);
    const syncedAt = clock.now();
    this.stopLoading();
    this.lastSync = syncedAt;
    this.catalog.replace(catalog);
    this.notify();
    const { searchOrder } = catalog.index;
    await this.store.save({ organizationID, region, items, searchOrder, syncedAt, includesComposite }, signal);
  }

  private *readyToSearch(building: Steps<Catalog>): Steps<Catalog> {
    const catalog = yield* building;
    const { catalogAssembly, catalogCategory } = this.preferences.current;
    yield* catalog.index.filtering(catalogAssembly, catalogCategory);
    return catalog;
  }

  private stopLoading(): void {
    this.loading?.cancel();
    this.loading = null;
  }
}
