import { isObject, objectValue } from "../values/json";
import { isDecimal, isText, listOf, orNull, recordOf, type Shape } from "../values/shape";
import type { BooksQuoteReference } from "./books/booksRecords";
import {
  isBooksLocation,
  isBooksPriceList,
  isBooksQuoteCustomer,
  isBooksTax,
  isBooksTaxExemption,
} from "./books/booksShapes";
import { DesignLink } from "./plandrel/designLink";
import { makeDraft, type QuoteDiscount, type QuoteDraft } from "./quoteDraft";
import type { QuoteLine } from "./quoteLine";

const isLine = recordOf<QuoteLine>({
  sourceItemID: isText,
  booksItemID: orNull(isText),
  name: isText,
  sku: isText,
  description: isText,
  unit: isText,
  quantity: isDecimal,
  rate: orNull(isDecimal),
});

const isDiscountKind: Shape<QuoteDiscount["kind"]> = value => value === "percentage" || value === "amount";

/** Checks the fields that decide what the customer is quoted. A damaged field must not be replaced by a default. */
const isQuoted = recordOf<Omit<QuoteDraft, "designLink" | "booksQuote">>({
  lines: listOf(isLine),
  customer: orNull(isBooksQuoteCustomer),
  crmDealID: orNull(isText),
  tax: orNull(isBooksTax),
  taxExemption: orNull(isBooksTaxExemption),
  discount: orNull(recordOf<QuoteDiscount>({ kind: isDiscountKind, value: isDecimal })),
  priceList: orNull(isBooksPriceList),
  shippingCharge: isDecimal,
  location: orNull(isBooksLocation),
});

/** Reads a draft saved on this computer. Null if data that the customer would see is damaged. */
export function decodeDraft(stored: unknown): QuoteDraft | null {
  const { designLink, booksQuote, ...quoted } = objectValue(stored) ?? {};
  const { tax, taxExemption, location, ...others } = { ...makeDraft(), lines: null, ...quoted };
  const choices = { tax: choice(tax), taxExemption: choice(taxExemption), location: choice(location) };
  const draft: unknown = { ...others, ...choices };
  if (!isQuoted(draft)) return null;
  return makeDraft({ ...draft, designLink: decodeLink(designLink), booksQuote: decodeReference(booksQuote) });
}

/** Completes a saved tax, exemption or location. Files from earlier versions may lack the field `expectedBooksID`. */
function choice(stored: unknown): unknown {
  return isObject(stored) ? { expectedBooksID: null, ...stored } : stored;
}

function decodeLink(stored: unknown): DesignLink | null {
  const { id, name, cloud, plandrelQuote } = objectValue(stored) ?? {};
  if (typeof id !== "string" || typeof name !== "string" || typeof cloud !== "boolean") return null;
  const saved = decodeReference(plandrelQuote);
  return DesignLink.isDesignID(id) ? { id, name, cloud, ...(saved && { plandrelQuote: saved }) } : null;
}

function decodeReference(stored: unknown): BooksQuoteReference | null {
  const { id, number } = objectValue(stored) ?? {};
  return typeof id === "string" && typeof number === "string" ? { id, number } : null;
}
