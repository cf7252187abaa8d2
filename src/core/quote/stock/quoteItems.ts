import { type InventoryItem, type StockBasis, stockReadAt } from "../../catalog/inventoryItem";
import type { DetailsByID, QuoteStockCatalog } from "../../catalog/stockCatalog";
import { isImported, isLoaded, type QuoteLine } from "../quoteLine";

/** While a quote is open, an item's stock is reloaded after this many ms. */
const REFRESH_AFTER = 5 * 60_000;
/**
 * Ms per item of the quote after which stock is reloaded: with 10 items, after 10 minutes. Limits reloads to about one
 * a minute.
 */
const REFRESH_EACH_AFTER = 60_000;

/**
 * Data for finding the stock of a quote's items: the catalog, recently read items, and whether physical or accounting
 * stock is used.
 */
export interface StockSource {
  readonly catalog: QuoteStockCatalog;
  readonly details: DetailsByID;
  readonly basis: StockBasis;
}

/** False for an imported line without a catalog item, and for a custom line from Books. */
export function mayHaveItem(line: QuoteLine): boolean {
  if (isImported(line)) return false;
  return !isLoaded(line) || (line.booksItemID !== null && line.sku !== "");
}

/** Catalog item that the line sells, with its latest stock. Null if there is none. */
export function lineItem({ catalog, details }: StockSource, line: QuoteLine): InventoryItem | null {
  const { sourceItemID, booksItemID, sku } = line;
  if (!mayHaveItem(line)) return null;
  return isLoaded(line) ? catalog.itemFor(booksItemID ?? "", sku, details) : catalog.itemFor(sourceItemID, "", details);
}

/** Items whose stock the lines depend on, without duplicates. An assembled cabinet also depends on its unassembled item. */
export function quoteItems(source: StockSource, lines: readonly QuoteLine[]): readonly InventoryItem[] {
  const items = new Map<string, InventoryItem>();
  for (const line of lines) {
    const item = lineItem(source, line);
    const unassembled = item && source.catalog.unassembled(item, source.details);
    if (item) items.set(item.id, item);
    if (unassembled) items.set(unassembled.id, unassembled);
  }
  return [...items.values()];
}

/** Items whose stock has to be reloaded. The item with the oldest figure comes first. */
export function quoteItemsToRefresh(
  source: StockSource,
  lines: readonly QuoteLine[],
  now: number,
): readonly InventoryItem[] {
  const readAt = (item: InventoryItem) => stockReadAt(item, source.basis);
  const items = quoteItems(source, lines);
  const age = Math.max(REFRESH_AFTER, items.length * REFRESH_EACH_AFTER);
  return items.filter(item => isOlder(readAt(item), age, now)).sort((one, other) => readAt(one) - readAt(other));
}

/**
 * True if `time` is more than `age` ms ago. A time far in the future counts as well, because the computer's clock may
 * have been set back.
 */
export function isOlder(time: number, age: number, now: number): boolean {
  return Math.abs(now - time) > age;
}
