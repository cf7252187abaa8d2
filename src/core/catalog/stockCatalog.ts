import { atOnce, forEachInSteps, type Steps } from "../http/steps";
import { Decimal } from "../values/decimal";
import { type InventoryItem, itemAvailable, itemIsActive, type StockBasis } from "./inventoryItem";
import { splitSKU } from "./sku";

/**
 * Items that were individually read from Zoho, or edited by the user, by item ID. Used in place of the catalog's
 * versions.
 */
export type DetailsByID = ReadonlyMap<string, InventoryItem>;

/** Latest data of the item. Prefers an individual read, which is never older than the catalog. */
export function preferredDetail(item: InventoryItem, details: DetailsByID): InventoryItem {
  return details.get(item.id) ?? item;
}

/** Finds catalog items and their stock for sale. An assembled item's stock includes that of its unassembled counterpart. */
export class QuoteStockCatalog {
  private readonly byID = new Map<string, InventoryItem>();
  /** Active items by SKU. Null if several items have the SKU. */
  private readonly bySKU = new Map<string, InventoryItem | null>();

  private constructor() {}

  static *building(items: readonly InventoryItem[]): Steps<QuoteStockCatalog> {
    const catalog = new QuoteStockCatalog();
    const { byID, bySKU } = catalog;
    // Two loops, because growing a large map takes milliseconds, and both maps would grow in the same step.
    yield* forEachInSteps(items, item => byID.set(item.id, item));
    yield* forEachInSteps(items, item => {
      if (item.sku !== "" && itemIsActive(item)) bySKU.set(item.sku, bySKU.has(item.sku) ? null : item);
    });
    return catalog;
  }

  static of(items: readonly InventoryItem[]): QuoteStockCatalog {
    return atOnce(QuoteStockCatalog.building(items));
  }

  /** Finds the item by ID, or else by SKU if only one active item has the SKU. */
  itemFor(id: string, sku: string, details: DetailsByID): InventoryItem | null {
    const item = this.byID.get(id) ?? this.bySKU.get(sku);
    return item ? preferredDetail(item, details) : null;
  }

  /** Unassembled counterpart of an assembled item: B30_WS for B30_WSx. Null if there is none. */
  unassembled({ sku }: InventoryItem, details: DetailsByID): InventoryItem | null {
    const item = splitSKU(sku).assembled && this.bySKU.get(sku.slice(0, -1));
    return item ? preferredDetail(item, details) : null;
  }

  /**
   * Quantity that can be sold, or null if unknown. For an assembled item, includes the stock of its unassembled
   * counterpart.
   */
  availableForSale(item: InventoryItem, basis: StockBasis, details: DetailsByID): Decimal | null {
    const own = itemAvailable(preferredDetail(item, details), basis);
    const unassembled = this.unassembled(item, details);
    if (!unassembled) return own;
    const shared = itemAvailable(unassembled, basis);
    return shared && Decimal.sum([shared, own ?? Decimal.zero].filter(figure => !figure.isNegative()));
  }

  /** Message that explains why an item has no stock figure. */
  static unknownNote(item: InventoryItem, unassembled: InventoryItem | null): string {
    return `Zoho did not provide saleable stock for ${(unassembled ?? item).sku || "this item"} on this basis.`;
  }
}
