import { type InventoryItem, type StockBasis, stockReadAt } from "../../catalog/inventoryItem";
import type { DetailsByID, QuoteStockCatalog } from "../../catalog/stockCatalog";
import { isImported, isLoaded, type QuoteLine } from "../quoteLine";

/** The open quote reads an item again once its figure is older than this. */
const REFRESH_AFTER = 5 * 60_000;
/** Of a long quote later, so that none costs more than a request a minute. */
const REFRESH_EACH_AFTER = 60_000;

/** All that is known of the stock, and how it is counted. */
export interface StockSource {
  readonly catalog: QuoteStockCatalog;
  readonly details: DetailsByID;
  readonly basis: StockBasis;
}

/** No catalog has an item for a line that a text brought without one, or for a custom line of Books. */
export function mayHaveItem(line: QuoteLine): boolean {
  if (isImported(line)) return false;
  return !isLoaded(line) || (line.booksItemID !== null && line.sku !== "");
}

/** The item that the line sells, as it was last read. */
export function lineItem({ catalog, details }: StockSource, line: QuoteLine): InventoryItem | null {
  const { sourceItemID, booksItemID, sku } = line;
  if (!mayHaveItem(line)) return null;
  return isLoaded(line) ? catalog.itemFor(booksItemID ?? "", sku, details) : catalog.itemFor(sourceItemID, "", details);
}

/** The items that the lines' figures rest on, each once: a line's own, then the one that it is built from. */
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

/** Those that are due to be read again, the oldest first. */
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

/** A time that lies as far ahead is from before the clock was set back, and may be of any age. */
export function isOlder(time: number, age: number, now: number): boolean {
  return Math.abs(now - time) > age;
}
