import { DemoData } from "../../core/catalog/demoData";
import type { InventoryItem } from "../../core/catalog/models";
import { SearchIndex } from "../../core/catalog/search";
import { type DetailsByID, preferredDetail, QuoteStockCatalog } from "../../core/catalog/stockCatalog";
import type { Decimal } from "../../core/values/decimal";
import { clock } from "../http/runtime";
import type { PreferencesModel } from "../storage/preferencesModel";

/** The organization's active items, with all that is looked up in them. */
export class CatalogModel {
  allItems: readonly InventoryItem[] = [];
  details: DetailsByID = new Map();
  index = new SearchIndex([]);
  private stockCatalog = new QuoteStockCatalog([]);

  constructor(
    private readonly preferences: PreferencesModel,
    private readonly onChanged: () => void,
  ) {}

  get hasCatalog(): boolean {
    return this.allItems.length > 0;
  }

  useDemo(): void {
    const items = DemoData.items(clock.now());
    this.replaceItems(items, new Map(items.map(item => [item.id, item])));
  }

  /** What was read of the items before doesn't count any more. */
  replaceItems(items: readonly InventoryItem[], details: DetailsByID = new Map()): void {
    this.allItems = items;
    this.details = details;
    this.index = new SearchIndex(items, this.index);
    this.stockCatalog = new QuoteStockCatalog(items);
    this.onChanged();
  }

  /** The item as it was last read, whether in the list or by itself. */
  preferredDetail(item: InventoryItem): InventoryItem {
    return preferredDetail(item, this.details);
  }

  /** The item of a line elsewhere, found by its ID or by a SKU that only one has. The empty text stands for none. */
  lineItemFor(id: string, sku: string): InventoryItem | null {
    return this.stockCatalog.itemFor(id, sku, this.details);
  }

  /** An assembled item counts the stock that it is built from. */
  availableForSale(item: InventoryItem): Decimal | null {
    return this.stockCatalog.availableForSale(item, this.preferences.current.basis, this.details);
  }

  /** The item that an assembled one is built from, when the catalog has exactly one. */
  unassembledStockItem(item: InventoryItem): InventoryItem | null {
    return this.stockCatalog.unassembled(item, this.details);
  }
}
