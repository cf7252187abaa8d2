import type { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import type { ImportedQuote } from "./importedQuote";

/**
 * What is said of prices that a quote from outside brings along, or null. Whoever had its file or its text meanwhile can
 * have changed them.
 */
export function ownPrices(
  { lines, currencyCode }: ImportedQuote,
  catalogRate: (sku: string) => Decimal | null,
): string | null {
  const own = lines.filter(({ sku, rate }) => rate && catalogRate(sku)?.eq(rate) === false);
  const [first] = own;
  if (!first) return null;
  const price = `${first.sku} is at ${Format.rate(first.rate, currencyCode ?? "")}, not at the catalog's price`;
  return own.length === 1 ? price : `${price}, and ${own.length - 1} more of its lines aren't either`;
}
