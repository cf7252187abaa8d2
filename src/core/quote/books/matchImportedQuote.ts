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

/** Records with which the names in an imported quote are matched. */
export interface ImportSurroundings {
  /** Currency of the organization. Empty if unknown. */
  readonly currencyCode: string;
  /** Catalog items by normalized SKU. */
  readonly items: ReadonlyMap<string, readonly InventoryItem[]>;
  /** Finds the ID in Books for a catalog item, or for a line with only a SKU. Null if Books has no such item. */
  readonly booksItemID: (item: Pick<InventoryItem, "id" | "sku">) => string | null;
  readonly customers: readonly BooksQuoteCustomer[];
}

/** Turns an imported quote into a draft. Links customer and items only if exactly one record matches. */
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

/** False if either currency is unknown. */
export function currenciesDiffer(one: string | null, other: string | null): boolean {
  return !!one && !!other && !sameIgnoringCase(one, other);
}

/**
 * Links the imported lines to catalog items. Line IDs must be unique, so only the first line of an item gets the item's
 * ID.
 */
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
