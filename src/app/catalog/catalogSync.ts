import { buildingCatalog, type Catalog } from "../../core/catalog/catalog";
import { readCatalog, readDetail } from "../../core/catalog/catalogReads";
import { type InventoryItem, itemIsActive } from "../../core/catalog/inventoryItem";
import { keepingCatalogFields } from "../../core/catalog/itemMerging";
import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { type ItemEdits, keepingItemEdits } from "../../core/records/items/catalogItem";
import type { ItemEditView } from "../../core/records/items/itemView";
import { Errand } from "../http/errand";
import { inTurns } from "../http/inTurns";
import { clock } from "../http/runtime";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";
import type { PreferencesModel } from "../storage/preferencesModel";
import { ListSync } from "../zoho/listSync";
import { slippedRows } from "../zoho/slippedRows";
import type { CatalogModel } from "./catalogModel";
import type { CatalogSnapshot, CatalogStore } from "./catalogStore";

const NO_EDITS: ItemEdits = new Map();

/** Brings the catalog: from this computer at the start, from Zoho when it is old or somebody asks. */
export class CatalogSync extends ListSync {
  /** Whose catalog is in use, and from when. Null in the demo. */
  private origin: Omit<CatalogSnapshot, "items" | "searchOrder"> | null = null;
  /** Saved here since the latest sync began, whose pages may be older. */
  private edits = NO_EDITS;
  private readonly landing = new Errand();

  constructor(
    private readonly catalog: CatalogModel,
    readonly store: CatalogStore,
    connection: ConnectionModel,
    private readonly preferences: PreferencesModel,
    notify: () => void,
  ) {
    super(connection, notify);
  }

  /** For a quit: done when what was saved here is on the disk, too. */
  get settled(): Promise<void> | null {
    return this.landing.isUnderWay ? this.landing.settled : null;
  }

  protected override get length(): number {
    return this.catalog.current.items.length;
  }

  /** The sync under way has asked for what was chosen before, so nothing changes while it runs. */
  setIncludeComposite(includeComposite: boolean): void {
    if (this.isSyncing) return;
    this.preferences.change({ includeComposite });
    this.sync();
  }

  /** Shows an item as it was saved here. A moment later the search finds it as it is now, and so does the next start. */
  applyItemEdit(saved: ItemEditView): void {
    if (!this.catalog.keepSaved(saved)) return;
    this.edits = new Map(this.edits).set(saved.id, saved);
    this.landing.start(signal => this.land(signal), { done: () => {}, failed: error => this.saveFailed(error) });
    this.notify();
  }

  override reset(): void {
    super.reset();
    this.landing.cancel();
    this.edits = NO_EDITS;
    this.origin = null;
  }

  protected async load({ organizationID, region }: ZohoAccess, signal: AbortSignal): Promise<void> {
    const saved = await this.store.load(organizationID, region, signal);
    if (!saved) return;
    const { items, searchOrder, ...origin } = saved;
    const catalog = await this.searchable(buildingCatalog(items, { searchOrder }), signal);
    this.lastSync = origin.syncedAt;
    this.origin = origin;
    this.catalog.replace(catalog);
  }

  protected async read({ client, organizationID, region }: ZohoAccess, signal: AbortSignal): Promise<void> {
    const includesComposite = this.preferences.current.includeComposite;
    this.edits = NO_EDITS;
    const source = { client, organizationID, signal, now: clock.now };
    const listed = await inTurns(await readCatalog(source, includesComposite), signal);
    const readAgain = async (item: InventoryItem) => {
      const now = keepingCatalogFields(await readDetail(source, item, { components: false }), item);
      return itemIsActive(now) ? { ...now, components: item.components } : null;
    };
    const before = this.catalog.current.items.filter(({ kind }) => includesComposite || kind === "regular");
    const items = [...listed, ...(await slippedRows(before, listed, readAgain, signal))];
    const catalog = await this.withAllEdits(items, signal);
    const syncedAt = clock.now();
    this.stopLoading();
    this.lastSync = syncedAt;
    this.origin = { organizationID, region, syncedAt, includesComposite };
    this.catalog.replace(catalog);
    this.notify();
    await this.save(signal);
  }

  private async land(signal: AbortSignal): Promise<void> {
    const { current } = this.catalog;
    const catalog = await this.withEdits(current.items, signal);
    if (current !== this.catalog.current) return; // a sync was faster, and has brought the same
    this.catalog.refine(catalog);
    await this.save(signal);
  }

  /** Also with those that are saved while it is being made. */
  private async withAllEdits(items: readonly InventoryItem[], signal: AbortSignal): Promise<Catalog> {
    const { edits } = this;
    const catalog = await this.withEdits(items, signal);
    return edits === this.edits ? catalog : this.withAllEdits(items, signal);
  }

  private withEdits(items: readonly InventoryItem[], signal: AbortSignal): Promise<Catalog> {
    const { current: before, listedItems: listedBefore } = this.catalog;
    const building = buildingCatalog(keepingItemEdits(this.edits, items), { before, listedBefore });
    return this.searchable(building, signal);
  }

  private async searchable(building: Steps<Catalog>, signal: AbortSignal): Promise<Catalog> {
    const catalog = await inTurns(this.readyToSearch(building), signal);
    checkCancellation(signal);
    return catalog;
  }

  private *readyToSearch(building: Steps<Catalog>): Steps<Catalog> {
    const catalog = yield* building;
    const { catalogAssembly, catalogCategory } = this.preferences.current;
    yield* catalog.index.filtering(catalogAssembly, catalogCategory);
    return catalog;
  }

  private async save(signal: AbortSignal): Promise<void> {
    const { items, index } = this.catalog.current;
    if (this.origin) await this.store.save({ ...this.origin, items, searchOrder: index.searchOrder }, signal);
  }
}
