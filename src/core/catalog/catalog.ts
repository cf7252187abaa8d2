import { atOnce, forEachInSteps, type Steps } from "../http/steps";
import type { InventoryItem } from "./inventoryItem";
import { listFieldsChanged } from "./itemMerging";
import { SearchIndex } from "./search";
import { QuoteStockCatalog } from "./stockCatalog";

/** Items of an organization, with their search index and stock lookup. Always replaced as a whole. */
export interface Catalog {
  /** Items in the order in which Zoho lists them. */
  readonly items: readonly InventoryItem[];
  /**
   * Same items as in `items`, but their stock may be outdated. Replaced only when other data has changed, such as a
   * price.
   */
  readonly listed: readonly InventoryItem[];
  readonly index: SearchIndex;
  readonly stock: QuoteStockCatalog;
}

interface Shortcuts {
  /** Previous catalog, whose search index is reused for unchanged items. */
  readonly before?: Catalog;
  /** Previous value of `CatalogModel.listedItems`. Reused if only stock has changed. */
  readonly listedBefore?: readonly InventoryItem[];
  /** Items in the order of an earlier search index, which makes building the new one faster. */
  readonly searchOrder?: readonly InventoryItem[];
}

export function* buildingCatalog(items: readonly InventoryItem[], shortcuts: Shortcuts = {}): Steps<Catalog> {
  const index = yield* SearchIndex.building(shortcuts.searchOrder ?? items, shortcuts.before?.index);
  const listed = yield* listing(items, shortcuts.listedBefore ?? []);
  return { items, listed, index, stock: yield* QuoteStockCatalog.building(items) };
}

/**
 * Builds a small catalog in a single step. For a company's whole catalog, use `buildingCatalog`, so that the app
 * doesn't freeze.
 */
export function catalogOf(items: readonly InventoryItem[]): Catalog {
  return atOnce(buildingCatalog(items));
}

function* listing(items: readonly InventoryItem[], before: readonly InventoryItem[]): Steps<readonly InventoryItem[]> {
  if (items.length !== before.length) return items;
  let place = 0;
  let isSame = true;
  yield* forEachInSteps(items, item => {
    const known = before[place++];
    isSame &&= known?.id === item.id && !listFieldsChanged(known, item);
  });
  return isSame ? before : items;
}
