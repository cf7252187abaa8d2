import { takeQuantity } from "../cabinetList/count/takeQuantity";
import { workingText } from "../cabinetList/text/workingText";
import { versionSKU } from "../catalog/itemVersions";
import type { ImportedQuote } from "../quote/textImport/importedQuote";
import { ownPrices } from "../quote/textImport/ownPrices";
import { Decimal } from "../values/decimal";
import { TessanError } from "../values/errors";
import { normalize } from "../values/text";
import type { HandOffLine, QuoteHandOffRequest } from "./quoteHandOff";

/** Largest quantity that the "Paste a list" sheet can read. */
const MOST = Decimal.of(999);
const SIGNS = /[^\p{L}\p{M}\p{N}]+/gu;

/** Writes the lines as a table that the "Paste a list" sheet can read. Throws if `listRefusal` returns a reason. */
export function listText(request: QuoteHandOffRequest): string {
  const refusal = listRefusal(request);
  if (refusal !== null) throw TessanError.message(refusal);
  // All cabinets of a list are either assembled or RTA. The header says which, because most trim SKUs don't tell.
  const header = ["Quantity", "SKU", isIn(true, request.lines) && !isIn(false, request.lines) ? "Assembled" : "RTA"];
  const rows = request.lines.map(({ sku, quantity }) => [quantity.toString(), oneWord(sku)]);
  return [header, ...rows].map(cells => cells.join("\t")).join("\n");
}

/** Reason why the "Paste a list" sheet can't read these lines. Null if it can. */
export function listRefusal({ lines }: QuoteHandOffRequest): string | null {
  const uncounted = lines.find(({ quantity }) => quantity.gt(MOST) || !quantity.eq(quantity.rounded(0)));
  if (uncounted) return onlyNew(`${uncounted.quantity} of ${uncounted.sku} isn't a whole count up to ${MOST}`);
  const unreadable = lines.find(({ sku }) => !/^[a-z\d]+$/.test(normalize(sku)));
  if (unreadable) return onlyNew(`a list can't name ${unreadable.sku}`);
  return isIn(true, lines) || isIn(false, lines) ? null : onlyNew("it has both RTA and assembled cabinets");
}

/**
 * Reason why the "Paste a list" sheet would lose part of the quote, such as changed prices or a discount. Null if
 * nothing would be lost.
 */
export function figuresRefusal(quote: ImportedQuote, itemOf: Parameters<typeof ownPrices>[1]): string | null {
  const { discount, shippingCharge, assemblyFee } = quote;
  const prices = ownPrices(quote, itemOf);
  if (prices !== null) return onlyNew(prices);
  if (discount) return onlyNew("it has a discount");
  if (shippingCharge.gt(Decimal.zero)) return onlyNew("it has a delivery charge");
  return assemblyFee?.gt(Decimal.zero) ? onlyNew("it has an assembly fee") : null;
}

function onlyNew(reason: string): string {
  return `This quote can't be added to another: ${reason}. Review it as a new quote.`;
}

function isIn(assembled: boolean, lines: readonly HandOffLine[]): boolean {
  return lines.every(({ sku }) => versionSKU(sku, assembled) === null);
}

/**
 * Changes a SKU so that a pasted list reads it as one word. "X30" becomes "_X30_", because it could mean a quantity of
 * 30.
 */
function oneWord(sku: string): string {
  const word = sku.replace(SIGNS, "_");
  const isPlain = /_[a-z]+$/i.test(word) && takeQuantity(workingText(word), true, () => false).quantity === null;
  return isPlain ? word : `_${word}_`;
}
