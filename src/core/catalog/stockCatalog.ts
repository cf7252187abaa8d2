import { Decimal } from "../values/decimal";
import { type InventoryItem, itemAvailable, itemIsActive, type StockBasis } from "./models";
import { splitSKU } from "./sku";

/** The items that were read by themselves, by ID. */
export type DetailsByID = ReadonlyMap<string, InventoryItem>;

/** The item as it was last read, whether in the catalog's list or by itself. */
export function preferredDetail(item: InventoryItem, details: DetailsByID): InventoryItem {
  const detail = details.get(item.id);
  return detail && detail.fetchedAt >= item.fetchedAt ? detail : item;
}

/** What the catalog has for sale. An assembled item also sells the stock of the item that it is built from. */
export class QuoteStockCatalog {
  private ids: ReadonlyMap<string, InventoryItem> | undefined;
  private skus: ReadonlyMap<string, InventoryItem | null> | undefined;

  constructor(private readonly items: readonly InventoryItem[]) {}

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

  /** Made on first use, as is the other map: with a large catalog either takes a frame. */
  private get byID(): ReadonlyMap<string, InventoryItem> {
    this.ids ??= new Map(this.items.map(item => [item.id, item]));
    return this.ids;
  }

  /** The active items. Null for a SKU that several of them have. */
  private get bySKU(): ReadonlyMap<string, InventoryItem | null> {
    this.skus ??= itemsBySKU(this.items);
    return this.skus;
  }
}

function itemsBySKU(items: readonly InventoryItem[]): ReadonlyMap<string, InventoryItem | null> {
  const found = new Map<string, InventoryItem | null>();
  for (const item of items) {
    if (item.sku !== "" && itemIsActive(item)) found.set(item.sku, found.has(item.sku) ? null : item);
  }
  return found;
}
