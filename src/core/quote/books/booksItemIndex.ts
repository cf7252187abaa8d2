import { atOnce, forEachInSteps, type Steps } from "../../http/steps";
import { deepEqual } from "../../values/equal";
import { theOnly } from "../../values/lists";
import { normalize } from "../../values/text";
import { type BooksQuoteItem, isActive } from "./booksRecords";

/** Finds Books items by ID or SKU. If several items share a SKU, a search for it finds none. */
export class BooksItemIndex {
  private constructor(
    readonly items: readonly BooksQuoteItem[],
    private readonly byID: ReadonlyMap<string, BooksQuoteItem>,
    private readonly byNormalizedSKU: ReadonlyMap<string, readonly BooksQuoteItem[]>,
  ) {}

  static *building(items: readonly BooksQuoteItem[]): Steps<BooksItemIndex> {
    const byID = new Map<string, BooksQuoteItem>();
    const byNormalizedSKU = new Map<string, BooksQuoteItem[]>();
    yield* forEachInSteps(items, item => {
      byID.set(item.id, item);
      const key = normalize(item.sku);
      const alike = byNormalizedSKU.get(key);
      if (alike) alike.push(item);
      else if (key !== "") byNormalizedSKU.set(key, [item]);
    });
    return new BooksItemIndex(items, byID, byNormalizedSKU);
  }

  /** Builds the index without pauses, which blocks the app. Use it only for a few items. */
  static of(items: readonly BooksQuoteItem[]): BooksItemIndex {
    return atOnce(BooksItemIndex.building(items));
  }

  /** Index of the new items. Returns the current index if nothing has changed. */
  *replacedBy(items: readonly BooksQuoteItem[]): Steps<BooksItemIndex> {
    let isSame = items.length === this.items.length;
    yield* forEachInSteps(items.keys(), place => {
      isSame &&= deepEqual(items[place], this.items[place]);
    });
    return isSame ? this : yield* BooksItemIndex.building(items);
  }

  /** True if the index needs no update for this item. Inactive items must not be in the index. */
  isCurrent(item: BooksQuoteItem): boolean {
    return deepEqual(this.byID.get(item.id) ?? null, isActive(item) ? item : null);
  }

  has(id: string): boolean {
    return this.byID.has(id);
  }

  sells(id: string): boolean {
    const item = this.byID.get(id);
    return item !== undefined && isForSale(item);
  }

  /** Item with exactly this SKU. Null if none or several match, or if the item can't be sold. */
  uniqueExactMatch(sku: string): BooksQuoteItem | null {
    const item = theOnly(this.alike(sku).filter(each => each.sku === sku));
    return item && isForSale(item) ? item : null;
  }

  /**
   * Finds an item by its SKU, ignoring case and punctuation. Also finds items that can't be sold. Null if none or
   * several match.
   */
  uniqueMatch(sku: string): BooksQuoteItem | null {
    return theOnly(this.alike(sku));
  }

  /**
   * ID of the Books item with this SKU, or null. SKUs that end in "WS" or "WSx" must match exactly, because the "x"
   * marks an assembled cabinet.
   */
  matchingBooksItemID(sku: string): string | null {
    return (/WSx?$/.test(sku) ? this.uniqueExactMatch(sku) : this.uniqueMatch(sku))?.id ?? null;
  }

  private alike(sku: string): readonly BooksQuoteItem[] {
    return this.byNormalizedSKU.get(normalize(sku)) ?? [];
  }
}

function isForSale(item: BooksQuoteItem): boolean {
  return isActive(item) && item.canBeSold !== false;
}
