import type {
  BooksLocation,
  BooksPriceList,
  BooksQuoteCustomer,
  BooksQuoteItem,
  BooksTax,
  BooksTaxExemption,
} from "../../core/quote/books/booksRecords";
import type { QuoteDiscount } from "../../core/quote/quoteDraft";
import { makeLine, type QuoteLine } from "../../core/quote/quoteLine";
import { dec } from "../../core/values/decimal";

/** Quote line for `item()`, linked to `quoteItem()` in Books. */
export function line(changes: Partial<QuoteLine> = {}): QuoteLine {
  return makeLine({
    sourceItemID: "101",
    booksItemID: "201",
    name: "Base cabinet",
    sku: "B30",
    unit: "pcs",
    rate: dec("189"),
    ...changes,
  });
}

/** Quote lines to test sums, from rates and quantities. Their IDs are "1", "2" and so on. */
export function pricedLines(...figures: readonly (readonly [rate: string | null, quantity?: string])[]): QuoteLine[] {
  return figures.map(([rate, quantity = "1"], place) =>
    line({ sourceItemID: String(place + 1), rate: rate === null ? null : dec(rate), quantity: dec(quantity) }),
  );
}

/** Reads a text such as "10%" or "25". */
export function discount(text: string): QuoteDiscount {
  return { kind: text.endsWith("%") ? "percentage" : "amount", value: dec(text.replace("%", "")) };
}

export function tax(changes: Partial<BooksTax> = {}): BooksTax {
  return {
    id: "301",
    name: "MA Sales Tax",
    percentage: dec("6.25"),
    type: "tax",
    status: "active",
    taxAuthorityID: null,
    expectedBooksID: null,
    ...changes,
  };
}

export function exemption(changes: Partial<BooksTaxExemption> = {}): BooksTaxExemption {
  return { id: "401", code: "RESALE", description: "", type: "customer", expectedBooksID: null, ...changes };
}

export function location(changes: Partial<BooksLocation> = {}): BooksLocation {
  return {
    id: "501",
    name: "Main warehouse",
    status: "active",
    type: "general",
    isPrimary: false,
    expectedBooksID: null,
    ...changes,
  };
}

export function quoteCustomer(changes: Partial<BooksQuoteCustomer> = {}): BooksQuoteCustomer {
  return {
    id: "601",
    name: "Acme Kitchens",
    company: "",
    status: "active",
    currencyCode: "USD",
    isTaxable: null,
    taxID: null,
    taxExemptionID: null,
    taxAuthorityID: null,
    ...changes,
  };
}

/** Item in Books that belongs to `item()`. */
export function quoteItem(changes: Partial<BooksQuoteItem> = {}): BooksQuoteItem {
  return {
    id: "201",
    name: "Base cabinet",
    sku: "B30",
    description: "",
    unit: "pcs",
    rate: dec("189"),
    status: "active",
    canBeSold: true,
    ...changes,
  };
}

export function priceList(changes: Partial<BooksPriceList> = {}): BooksPriceList {
  return { id: "701", name: "Contractors", currencyCode: "USD", isActive: true, isSales: true, ...changes };
}
