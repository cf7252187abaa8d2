import { atOnce, forEachInSteps, type Steps } from "../http/steps";
import type { InventoryItem } from "./inventoryItem";
import { listFieldsChanged } from "./itemMerging";
import { SearchIndex } from "./search";
import { QuoteStockCatalog } from "./stockCatalog";

/** An organization's items with all that is looked up in them. It is replaced as one. */
export interface Catalog {
  /** In the order of Zoho's lists. */
  readonly items: readonly InventoryItem[];
  /** The same, stock aside: still the list from before when each item is found and quoted as it was there. */
  readonly listed: readonly InventoryItem[];
  readonly index: SearchIndex;
  readonly stock: QuoteStockCatalog;
}

interface Shortcuts {
  /** Its texts and its order are taken over where they still hold. */
  readonly before?: Catalog;
  /** As whoever took items from there has them. */
  readonly listedBefore?: readonly InventoryItem[];
  /** The same items, as a search listed them once. */
  readonly searchOrder?: readonly InventoryItem[];
}

export function* buildingCatalog(items: readonly InventoryItem[], shortcuts: Shortcuts = {}): Steps<Catalog> {
  const index = yield* SearchIndex.building(shortcuts.searchOrder ?? items, shortcuts.before?.index);
  const listed = yield* listing(items, shortcuts.listedBefore ?? []);
  return { items, listed, index, stock: yield* QuoteStockCatalog.building(items) };
}

/** For a few items only: a company's take too long for one turn. */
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
