import type { InventoryItem } from "../../catalog/inventoryItem";
import { Format } from "../../values/format";
import type { ImportedQuote } from "./importedQuote";

/**
 * Warns about prices that differ from the catalog, because an imported text or picture may have been edited by anyone.
 * Null if there are none.
 */
export function ownPrices(
  { lines, currencyCode }: ImportedQuote,
  itemOf: (sku: string) => Pick<InventoryItem, "rate"> | null,
): string | null {
  const own = lines.filter(({ sku, rate }) => {
    const item = rate && itemOf(sku);
    return item && !item.rate?.eq(rate);
  });
  const [first] = own;
  if (!first) return null;
  const price = `${first.sku} is at ${Format.rate(first.rate, currencyCode ?? "")}, not at the catalog's price`;
  return own.length === 1 ? price : `${price}, and ${own.length - 1} more of its lines aren't either`;
}
