import { buildingCatalog, type Catalog } from "../../core/catalog/catalog";
import { readCatalog, readChangedItems, readDetail } from "../../core/catalog/catalogReads";
import { type InventoryItem, itemIsActive } from "../../core/catalog/inventoryItem";
import { keepingCatalogFields } from "../../core/catalog/itemMerging";
import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { type ItemEdits, keepingItemEdits } from "../../core/records/items/catalogItem";
import type { ItemEditView } from "../../core/records/items/itemView";
import { withChanged, withID } from "../../core/values/lists";
import { inTurns } from "../http/inTurns";
import { SingleTask } from "../http/singleTask";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";
import type { PreferencesModel } from "../storage/preferencesModel";
import { type ListAge, type ListSource, ListSync } from "../zoho/listSync";
import { slippedRows } from "../zoho/slippedRows";
import type { CatalogModel } from "./catalogModel";
import type { CatalogSnapshot, CatalogStore } from "./catalogStore";

const NO_EDITS: ItemEdits = new Map();
/** Maximum number of changed items that aren't saved to disk yet. At the next start, they are read from Zoho again. */
const MOST_UNSAVED = 200;

/** Loads the saved catalog at the start, and syncs it with Zoho when it is old or the user asks. */
export class CatalogSync extends ListSync {
  /**
   * Organization of the current catalog, and whether the catalog includes composite items. Null in the demo, and until
   * a catalog is loaded.
   */
  private origin: Omit<CatalogSnapshot, "items" | "searchOrder" | keyof ListAge> | null = null;
  /** Number of items that changed since the catalog was last saved to disk. */
  private unsaved = 0;
  /** Item edits that the user saved since the latest sync began. Zoho's responses to that sync may lack them. */
  private edits = NO_EDITS;
  private readonly landing = new SingleTask();

  constructor(
    private readonly catalog: CatalogModel,
    readonly store: CatalogStore,
    connection: ConnectionModel,
    private readonly preferences: PreferencesModel,
    notify: () => void,
  ) {
    super(connection, notify);
  }

  /**
   * Resolves once the user's item edits are saved to disk. Null if none are pending. The app waits for it before it
   * quits.
   */
  get settled(): Promise<void> | null {
    return this.landing.isUnderWay ? this.landing.settled : null;
  }

  protected override get length(): number {
    return this.catalog.current.items.length;
  }

  /** Sets whether the catalog includes composite items, then syncs it. Does nothing while a sync is running. */
  setIncludeComposite(includeComposite: boolean): void {
    if (this.isSyncing) return;
    this.preferences.change({ includeComposite });
    this.sync();
  }

  /** Shows an item edit at once, then adds it to the search index and the saved catalog in the background. */
  applyItemEdit(saved: ItemEditView): void {
    if (!this.catalog.keepSaved(saved)) return;
    this.edits = new Map(this.edits).set(saved.id, saved);
    this.landing.start(signal => this.applyEdits(signal), { done: () => {}, failed: error => this.saveFailed(error) });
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
    const { items, searchOrder, syncedAt, wholeAt, changedAt, ...origin } = saved;
    const catalog = await this.searchable(buildingCatalog(items, { searchOrder }), signal);
    this.age = { syncedAt, wholeAt, changedAt };
    this.origin = origin;
    this.catalog.replace(catalog);
  }

  protected async read(source: ListSource): Promise<void> {
    const { organizationID, region, signal } = source;
    const includesComposite = this.preferences.current.includeComposite;
    this.edits = NO_EDITS;
    let changedAt: number | null = null;
    const { items: merging, ...composite } = await readCatalog(source, includesComposite, {
      begun: time => {
        changedAt = time;
      },
      arrived: async items => {
        if (this.age !== null || this.isLoading) return;
        const catalog = await this.searchable(buildingCatalog(items.filter(itemIsActive)), signal);
        if (this.age === null) this.catalog.showPartial(catalog);
      },
    });
    const listed = await inTurns(merging, signal);
    const readAgain = async (item: InventoryItem) => {
      const now = keepingCatalogFields(await readDetail(source, item, { components: false }), item);
      return itemIsActive(now) ? { ...now, components: item.components } : null;
    };
    const before = this.catalog.current.items.filter(({ kind }) => includesComposite || kind === "regular");
    const items = [...listed, ...(await slippedRows(before, listed, readAgain, signal))];
    const catalog = await this.withAllEdits(items, signal);
    this.stopLoading();
    this.age = this.wholeAge(changedAt, items.length);
    this.origin = { organizationID, region, ...composite };
    this.catalog.replace(catalog);
    this.notify();
    await this.save(signal);
  }

  protected override async readNews(source: ListSource, since: number): Promise<number | null> {
    const { signal } = source;
    const { edits } = this;
    const started = this.catalog.reads.start();
    const isKnown = (item: InventoryItem) => this.catalog.changedAmong([item]).length === 0;
    const changes = await readChangedItems(source, this.origin ?? { includesComposite: false }, since, isKnown);
    checkCancellation(signal);
    if (!changes) return null;
    // Zoho's response already contains the edits that were saved before the request.
    this.edits = new Map([...this.edits].filter(([id, edit]) => edits.get(id) !== edit || !withID(changes.rows, id)));
    const changed = this.catalog.changedAmong(changes.rows);
    if (changed.length > 0) {
      const catalog = await this.withChanges(changed, signal);
      this.catalog.applyChanges(catalog, changed, started);
      this.unsaved += changed.length;
      if (this.unsaved > MOST_UNSAVED) await this.save(signal);
    }
    return changes.changedAt;
  }

  /** Builds a catalog with the changed items. Builds it again if the current catalog was replaced meanwhile. */
  private async withChanges(changed: readonly InventoryItem[], signal: AbortSignal): Promise<Catalog> {
    const { current } = this.catalog;
    const catalog = await this.withAllEdits(withChanged(current.items, changed).filter(itemIsActive), signal);
    return current === this.catalog.current ? catalog : this.withChanges(changed, signal);
  }

  private async applyEdits(signal: AbortSignal): Promise<void> {
    const { current } = this.catalog;
    const catalog = await this.withEdits(current.items, signal);
    if (current !== this.catalog.current) return; // A sync has replaced the catalog, and its new one already contains the edits.
    this.catalog.includeSavedEdits(catalog);
    await this.save(signal);
  }

  /** Builds a catalog from the items and the user's edits. Builds it again if the user saves another edit meanwhile. */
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
    if (!this.origin || !this.age) return;
    await this.store.save({ ...this.origin, ...this.age, items, searchOrder: index.searchOrder }, signal);
    this.unsaved = 0;
  }
}
