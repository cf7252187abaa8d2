import { type Catalog, catalogOf } from "../../core/catalog/catalog";
import { DemoData } from "../../core/catalog/demoData";
import { type InventoryItem, itemIsActive } from "../../core/catalog/inventoryItem";
import { listFieldsChanged } from "../../core/catalog/itemMerging";
import { LineStock } from "../../core/catalog/lineStock";
import { type DetailsByID, preferredDetail } from "../../core/catalog/stockCatalog";
import { inventoryItemWithEdit } from "../../core/records/items/catalogItem";
import type { ItemEditView } from "../../core/records/items/itemView";
import type { Decimal } from "../../core/values/decimal";
import { deepEqual } from "../../core/values/equal";
import { clock } from "../http/runtime";
import type { PreferencesModel } from "../storage/preferencesModel";
import { ItemReadLog } from "./itemReads/itemReadLog";

const NO_DETAILS: DetailsByID = new Map();

/** Current data of all active items: the catalog from the last sync, with later reads and edits of single items applied. */
export class CatalogModel {
  current: Catalog = catalogOf([]);
  /** Items that were individually read from Zoho, or edited by the user. Used in place of their versions in `current`. */
  readonly reads = new ItemReadLog();
  private isArriving = false;
  /** Incremented when a new catalog contains changes other than stock figures. */
  private relisted = 0;
  /**
   * Items that were individually read before the last sync. Their parts and locations stay visible while they are read
   * again.
   */
  private detailsBefore: DetailsByID = new Map();
  private listed: { readonly revision: number; readonly items: readonly InventoryItem[] } | null = null;

  constructor(
    private readonly preferences: PreferencesModel,
    private readonly onReplaced: () => void,
  ) {}

  /**
   * True once the catalog has items. False during the first sync, although the items loaded so far can already be
   * searched.
   */
  get hasCatalog(): boolean {
    return !this.isArriving && this.current.items.length > 0;
  }

  /** Incremented when an item's SKU, name, price or other catalog data changes, but not when only its stock does. */
  get revision(): number {
    return this.relisted + this.reads.revision;
  }

  /**
   * All items with their latest catalog data. Their stock may be outdated. Returns the same array until `revision`
   * changes, because search indexes are built from it.
   */
  get listedItems(): readonly InventoryItem[] {
    const { revision } = this;
    if (this.listed?.revision !== revision) this.listed = { revision, items: this.withListedChanges() };
    return this.listed.items;
  }

  useDemo(): void {
    this.replace(catalogOf(DemoData.items(clock.now())));
  }

  reset(): void {
    this.replace(catalogOf([]));
  }

  /** Replaces the catalog, and discards the items that were read individually before. */
  replace(catalog: Catalog): void {
    if (catalog.listed !== this.listedItems) this.relisted += 1;
    this.current = catalog;
    this.isArriving = false;
    this.detailsBefore = new Map(this.reads.details);
    this.reads.forget();
    this.onReplaced();
  }

  /** Shows the items loaded so far, while the first sync is still running. */
  showPartial(catalog: Catalog): void {
    this.replace(catalog);
    this.isArriving = true;
  }

  /** Returns the items that differ from their versions in the catalog, and active items that the catalog lacks. */
  changedAmong(items: readonly InventoryItem[]): readonly InventoryItem[] {
    const { current } = this;
    return items.filter(item => {
      const listed = current.stock.itemFor(item.id, "", NO_DETAILS);
      return listed ? !deepEqual({ ...item, fetchedAt: listed.fetchedAt }, listed) : itemIsActive(item);
    });
  }

  /**
   * Replaces the catalog after the `changed` items were updated in Zoho. Data that was read individually is kept,
   * unless the update is newer.
   */
  applyChanges(catalog: Catalog, changed: readonly InventoryItem[], started: number): void {
    if (catalog.listed !== this.listedItems) this.relisted += 1;
    this.current = catalog;
    this.detailsBefore = new Map(this.reads.details);
    this.reads.forgetBefore(started, changed);
    this.onReplaced();
  }

  /** Shows an item as the user saved it. Returns false if the catalog lacks the item. */
  keepSaved(saved: ItemEditView): boolean {
    const item = this.lineItemFor(saved.id, "");
    if (item) this.reads.keepSaved(inventoryItemWithEdit(item, saved));
    return item !== null;
  }

  /**
   * Replaces the catalog with one that contains the user's saved edits. Unlike `replace`, keeps `reads`, the newer data
   * of single items.
   */
  includeSavedEdits(catalog: Catalog): void {
    this.current = catalog;
  }

  /** Latest data of the item, from the catalog or from an individual read. */
  preferredDetail(item: InventoryItem): InventoryItem {
    return preferredDetail(item, this.reads.details);
  }

  /**
   * After a sync, adds the kit parts and stock locations that were read earlier, so that they stay visible while the
   * item is read again.
   */
  withPartsBefore(item: InventoryItem): InventoryItem {
    const before = this.detailsBefore.get(item.id);
    if (item.isDetail || !before?.isDetail) return item;
    return { ...item, components: before.components, locations: before.locations, isDetail: true };
  }

  /**
   * Finds the catalog item of a quote or document line by its ID, or by a SKU that only one active item has. Pass ""
   * for a missing ID or SKU.
   */
  lineItemFor(id: string, sku: string): InventoryItem | null {
    return this.current.stock.itemFor(id, sku, this.reads.details);
  }

  /** Stock for a quote or document line. Null if the catalog lacks the item, or if its stock isn't tracked. */
  lineStock(itemID: string, sku: string): LineStock | null {
    const item = this.lineItemFor(itemID, sku);
    return item && this.stockOf(item);
  }

  /** Stock to show for an item on a quote or document. Null if Zoho doesn't track it. */
  stockOf(item: InventoryItem): LineStock | null {
    const { basis } = this.preferences.current;
    return LineStock.of(item, this.unassembledStockItem(item), this.availableForSale(item), basis);
  }

  /** Stock for sale. For an assembled item, includes the unassembled stock that it can be built from. */
  availableForSale(item: InventoryItem): Decimal | null {
    return this.current.stock.availableForSale(item, this.preferences.current.basis, this.reads.details);
  }

  /** Unassembled counterpart of an assembled item. Null if there is none, or if several items have its SKU. */
  unassembledStockItem(item: InventoryItem): InventoryItem | null {
    return this.current.stock.unassembled(item, this.reads.details);
  }

  private withListedChanges(): readonly InventoryItem[] {
    const { listed: items } = this.current;
    const freshest = items.map(item => {
      const detail = this.preferredDetail(item);
      return detail !== item && listFieldsChanged(item, detail) ? detail : item;
    });
    return freshest.every((item, place) => item === items[place]) ? items : freshest;
  }
}
