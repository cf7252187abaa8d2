import { atOnce, type Steps } from "../http/steps";
import type { InventoryItem } from "./inventoryItem";
import { SearchIndex } from "./search";
import { QuoteStockCatalog } from "./stockCatalog";

/** An organization's items with all that is looked up in them. It is replaced as one. */
export interface Catalog {
  /** In the order of Zoho's lists. */
  readonly items: readonly InventoryItem[];
  readonly index: SearchIndex;
  readonly stock: QuoteStockCatalog;
}

interface Shortcuts {
  /** Its texts and its order are taken over where they still hold. */
  readonly before?: Catalog;
  /** The same items, as a search listed them once. */
  readonly searchOrder?: readonly InventoryItem[];
}

export function* buildingCatalog(items: readonly InventoryItem[], shortcuts: Shortcuts = {}): Steps<Catalog> {
  const index = yield* SearchIndex.building(shortcuts.searchOrder ?? items, shortcuts.before?.index);
  return { items, index, stock: yield* QuoteStockCatalog.building(items) };
}

/** For a few items only: a company's take too long for one turn. */
export function catalogOf(items: readonly InventoryItem[]): Catalog {
  return atOnce(buildingCatalog(items));
}
