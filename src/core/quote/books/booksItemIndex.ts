import { atOnce, forEachInSteps, type Steps } from "../../http/steps";
import { deepEqual } from "../../values/equal";
import { theOnly } from "../../values/lists";
import { normalize } from "../../values/text";
import { type BooksQuoteItem, isActive } from "./booksRecords";

/** Books' items by their IDs and SKUs. A SKU stands for one only where no other could be meant. */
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

  /** For a few items only. */
  static of(items: readonly BooksQuoteItem[]): BooksItemIndex {
    return atOnce(BooksItemIndex.building(items));
  }

  /** Itself, if those are the items that it has. */
  *replacedBy(items: readonly BooksQuoteItem[]): Steps<BooksItemIndex> {
    let isSame = items.length === this.items.length;
    yield* forEachInSteps(items.keys(), place => {
      isSame &&= deepEqual(items[place], this.items[place]);
    });
    return isSame ? this : yield* BooksItemIndex.building(items);
  }

  /** Whether it has that item as it is, or hasn't one that isn't active. */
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

  /** Null unless it can be sold. */
  uniqueExactMatch(sku: string): BooksQuoteItem | null {
    const item = theOnly(this.alike(sku).filter(each => each.sku === sku));
    return item && isForSale(item) ? item : null;
  }

  /** However the SKU is written, and whatever the item's status. */
  uniqueMatch(sku: string): BooksQuoteItem | null {
    return theOnly(this.alike(sku));
  }

  /** A cabinet's SKU has to be exact: a single letter's case tells the assembled one from another. */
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
