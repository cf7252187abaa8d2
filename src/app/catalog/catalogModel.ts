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

/** The organization's active items, with all that is looked up in them. */
export class CatalogModel {
  current: Catalog = catalogOf([]);
  /** What was read of single items since. */
  readonly reads = new ItemReadLog();
  private isArriving = false;
  /** Grows with each catalog that lists an item differently. */
  private relisted = 0;
  /** What was known of single items when this list came. */
  private detailsBefore: DetailsByID = new Map();
  private listed: { readonly revision: number; readonly items: readonly InventoryItem[] } | null = null;

  constructor(
    private readonly preferences: PreferencesModel,
    private readonly onReplaced: () => void,
  ) {}

  /** Whether items can be looked up in it. The first catalog is searched before all of it is there. */
  get hasCatalog(): boolean {
    return !this.isArriving && this.current.items.length > 0;
  }

  /**
   * Another number whenever an item that a sheet or a list has taken from here may be found or quoted differently. A sync
   * that brings the same, or only other stock, leaves it.
   */
  get revision(): number {
    return this.relisted + this.reads.revision;
  }

  /** The items with what reads have changed in them, stock aside. One list for a revision: much is prepared for each. */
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

  /** What was read of the items before doesn't count any more. */
  replace(catalog: Catalog): void {
    if (catalog.listed !== this.listedItems) this.relisted += 1;
    this.current = catalog;
    this.isArriving = false;
    this.detailsBefore = new Map(this.reads.details);
    this.reads.forget();
    this.onReplaced();
  }

  /** The first items of a catalog that is on its way. */
  arrive(catalog: Catalog): void {
    this.replace(catalog);
    this.isArriving = true;
  }

  /** Those that aren't listed as they are. */
  changedAmong(items: readonly InventoryItem[]): readonly InventoryItem[] {
    const { current } = this;
    return items.filter(item => {
      const listed = current.stock.itemFor(item.id, "", NO_DETAILS);
      return listed ? !deepEqual({ ...item, fetchedAt: listed.fetchedAt }, listed) : itemIsActive(item);
    });
  }

  /** Takes over what has changed in Zoho. Of all other items that was read still counts. */
  catchUp(catalog: Catalog, changed: readonly InventoryItem[], started: number): void {
    if (catalog.listed !== this.listedItems) this.relisted += 1;
    this.current = catalog;
    this.detailsBefore = new Map(this.reads.details);
    this.reads.forgetBefore(started, changed);
    this.onReplaced();
  }

  /** Shows an item as it was saved here. False: there is no such item. */
  keepSaved(saved: ItemEditView): boolean {
    const item = this.lineItemFor(saved.id, "");
    if (item) this.reads.keepSaved(inventoryItemWithEdit(item, saved));
    return item !== null;
  }

  /** Takes over the same items, now with what was saved of them here. All that was read of them still counts. */
  refine(catalog: Catalog): void {
    this.current = catalog;
  }

  /** The item as it was last read, whether in the list or by itself. */
  preferredDetail(item: InventoryItem): InventoryItem {
    return preferredDetail(item, this.reads.details);
  }

  /** Whoever reads the parts and locations of an item goes on while they are read once more for a new list. */
  withPartsBefore(item: InventoryItem): InventoryItem {
    const before = this.detailsBefore.get(item.id);
    if (item.isDetail || !before?.isDetail) return item;
    return { ...item, components: before.components, locations: before.locations, isDetail: true };
  }

  /** The item of a line elsewhere, found by its ID or by a SKU that only one has. The empty text stands for none. */
  lineItemFor(id: string, sku: string): InventoryItem | null {
    return this.current.stock.itemFor(id, sku, this.reads.details);
  }

  /** Of such a line. Null without an item, and for one that keeps no stock. */
  lineStock(itemID: string, sku: string): LineStock | null {
    const item = this.lineItemFor(itemID, sku);
    return item && this.stockOf(item);
  }

  /** Null for one that keeps no stock. */
  stockOf(item: InventoryItem): LineStock | null {
    const { basis } = this.preferences.current;
    return LineStock.of(item, this.unassembledStockItem(item), this.availableForSale(item), basis);
  }

  /** An assembled item counts the stock that it is built from. */
  availableForSale(item: InventoryItem): Decimal | null {
    return this.current.stock.availableForSale(item, this.preferences.current.basis, this.reads.details);
  }

  /** The item that an assembled one is built from, when the catalog has exactly one. */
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
