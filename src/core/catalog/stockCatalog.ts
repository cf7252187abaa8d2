import { atOnce, forEachInSteps, type Steps } from "../http/steps";
import { Decimal } from "../values/decimal";
import { type InventoryItem, itemAvailable, itemIsActive, type StockBasis } from "./inventoryItem";
import { splitSKU } from "./sku";

/** The items that were read by themselves, by ID. */
export type DetailsByID = ReadonlyMap<string, InventoryItem>;

/** The item as it was last read. A sync forgets every detail, so one that is there is newer, whatever the clock said. */
export function preferredDetail(item: InventoryItem, details: DetailsByID): InventoryItem {
  return details.get(item.id) ?? item;
}

/** What the catalog has for sale. An assembled item also sells the stock of the item that it is built from. */
export class QuoteStockCatalog {
  private readonly byID = new Map<string, InventoryItem>();
  /** The active items. Null for a SKU that several of them have. */
  private readonly bySKU = new Map<string, InventoryItem | null>();

  private constructor() {}

  static *building(items: readonly InventoryItem[]): Steps<QuoteStockCatalog> {
    const catalog = new QuoteStockCatalog();
    const { byID, bySKU } = catalog;
    // One after the other: a large map takes milliseconds to grow, and both would do so in the same step.
    yield* forEachInSteps(items, item => byID.set(item.id, item));
    yield* forEachInSteps(items, item => {
      if (item.sku !== "" && itemIsActive(item)) bySKU.set(item.sku, bySKU.has(item.sku) ? null : item);
    });
    return catalog;
  }

  static of(items: readonly InventoryItem[]): QuoteStockCatalog {
    return atOnce(QuoteStockCatalog.building(items));
  }

  /** The item with the ID, or else the only active one with the SKU. */
  itemFor(id: string, sku: string, details: DetailsByID): InventoryItem | null {
    const item = this.byID.get(id) ?? this.bySKU.get(sku);
    return item ? preferredDetail(item, details) : null;
  }

  /** The item that an assembled one is built from: B30_WS for B30_WSx. */
  unassembled({ sku }: InventoryItem, details: DetailsByID): InventoryItem | null {
    const item = splitSKU(sku).assembled && this.bySKU.get(sku.slice(0, -1));
    return item ? preferredDetail(item, details) : null;
  }

  /** Null when Zoho gave no figure, for an assembled item when it gave none for the item that it is built from. */
  availableForSale(item: InventoryItem, basis: StockBasis, details: DetailsByID): Decimal | null {
    const own = itemAvailable(preferredDetail(item, details), basis);
    const unassembled = this.unassembled(item, details);
    if (!unassembled) return own;
    const shared = itemAvailable(unassembled, basis);
    return shared && Decimal.sum([shared, own ?? Decimal.zero].filter(figure => !figure.isNegative()));
  }

  /** Why an item has no figure. */
  static unknownNote(item: InventoryItem, unassembled: InventoryItem | null): string {
    return `Zoho did not provide saleable stock for ${(unassembled ?? item).sku || "this item"} on this basis.`;
  }
}
