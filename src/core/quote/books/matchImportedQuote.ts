import type { InventoryItem } from "../../catalog/inventoryItem";
import { TessanError } from "../../values/errors";
import { theOnly } from "../../values/lists";
import { normalize, sameFolded, sameIgnoringCase, trim } from "../../values/text";
import { Draft, makeDraft, type QuoteDraft } from "../quoteDraft";
import type { QuoteLine } from "../quoteLine";
import type { ImportedQuote } from "../textImport/importedQuote";
import { QUOTE_KEPT } from "./booksEstimateImport";
import {
  type BooksQuoteCustomer,
  isActive,
  unresolvedCustomer,
  unresolvedExemption,
  unresolvedLocation,
  unresolvedTax,
} from "./booksRecords";

/** What the names in a quote's text may stand for. */
export interface ImportSurroundings {
  /** Empty where the organization names none. */
  readonly currencyCode: string;
  /** By their normalized SKUs. */
  readonly items: ReadonlyMap<string, readonly InventoryItem[]>;
  /** Of an item of the catalog, or of what only has a SKU. */
  readonly booksItemID: (item: Pick<InventoryItem, "id" | "sku">) => string | null;
  readonly customers: readonly BooksQuoteCustomer[];
}

/**
 * A name is taken for a record only where no other could be meant. The tax and the location are still unresolved: they
 * are looked for as after every sync. Throws a `TessanError` for a quote that can't be this organization's.
 */
export function matchImportedQuote(quote: ImportedQuote, surroundings: ImportSurroundings): QuoteDraft {
  const { currencyCode, discount, shippingCharge, taxName, taxExemptionCode, locationName } = quote;
  if (currenciesDiffer(currencyCode, surroundings.currencyCode)) {
    throw TessanError.message(
      `This quote uses ${currencyCode}, but the selected organization uses ${surroundings.currencyCode}. Choose a matching organization before importing.`,
    );
  }
  const draft = makeDraft({
    lines: matchedLines(quote, surroundings),
    customer: matchedCustomer(quote, surroundings.customers),
    tax: taxName === null ? null : unresolvedTax(taxName, quote.taxPercentage),
    taxExemption: taxName === null && taxExemptionCode !== null ? unresolvedExemption(taxExemptionCode) : null,
    location: locationName === null ? null : unresolvedLocation(locationName),
    discount,
    shippingCharge,
  });
  if (Draft.subtotal(draft) && !Draft.discountAmount(draft)) {
    throw TessanError.message(`The discount exceeds the imported item subtotal. ${QUOTE_KEPT}`);
  }
  return draft;
}

/** One that isn't known fits any other. */
export function currenciesDiffer(one: string | null, other: string | null): boolean {
  return !!one && !!other && !sameIgnoringCase(one, other);
}

/** No two lines share an ID, so an item gives its own to the first of them. */
function matchedLines(quote: ImportedQuote, { items, booksItemID }: ImportSurroundings): readonly QuoteLine[] {
  const withoutUnits = new Set(quote.linesWithoutUnits);
  const taken = new Set<InventoryItem>();
  return quote.lines.map(line => {
    const item = theOnly(items.get(normalize(line.sku)) ?? []);
    const linked = { ...line, booksItemID: booksItemID(item ?? { id: "", sku: line.sku }) };
    if (!item) return linked;
    const sourceItemID = taken.has(item) ? line.sourceItemID : item.id;
    taken.add(item);
    return { ...linked, sourceItemID, unit: withoutUnits.has(line.sourceItemID) ? item.unit : line.unit };
  });
}

function matchedCustomer(
  { customerName: name, currencyCode }: ImportedQuote,
  customers: readonly BooksQuoteCustomer[],
): BooksQuoteCustomer | null {
  if (name === null) return null;
  const fits = (customer: BooksQuoteCustomer) =>
    sameFolded(trim(customer.name), trim(name)) && !currenciesDiffer(customer.currencyCode, currencyCode);
  return theOnly(customers.filter(isActive).filter(fits)) ?? unresolvedCustomer(name, currencyCode);
}
