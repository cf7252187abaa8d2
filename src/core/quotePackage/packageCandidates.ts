import type { DocumentRecord } from "../documents/document";
import { DOCUMENT_SEARCH } from "../documents/documentSearch";
import { isOneOf } from "../values/equal";

/** Books takes no payment for such quotes. */
const CLOSED = ["declined", "expired", "invoiced"];

/**
 * The quotes of which a package can be made with this one: itself, then the customer's others, newest first. None when
 * it has no customer in Books.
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
