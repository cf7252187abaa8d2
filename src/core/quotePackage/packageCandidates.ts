import type { DocumentRecord } from "../documents/document";
import { DOCUMENT_SEARCH } from "../documents/documentSearch";
import { isOneOf } from "../values/equal";

/** Statuses of quotes for which Books takes no payment. */
const CLOSED = ["declined", "expired", "invoiced"];

/**
 * Open quotes of the customer that can be combined, beginning with this one. Empty if the quote has no customer in
 * Books.
 */
export function packageCandidates(quote: DocumentRecord, quotes: readonly DocumentRecord[]): readonly DocumentRecord[] {
  if (quote.kind !== "quotes" || !quote.customerID) return [];
  const others = quotes.filter(
    ({ id, customerID, status, currency }) =>
      id !== quote.id &&
      customerID === quote.customerID &&
      !isOneOf(CLOSED, status) &&
      (currency === quote.currency || !currency || !quote.currency),
  );
  return [quote, ...others.sort(DOCUMENT_SEARCH.compare)];
}
