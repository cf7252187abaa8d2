import type { Customer } from "../customers/customer";
import { contactOf } from "./passingOn";
import type { QuoteUndoState } from "./quoteUndoState";

/**
 * Updates the quote after its customer was edited. Skips a quote that Books already has, because a change could end its
 * link to Books.
 */
export function withEditedCustomer(quote: QuoteUndoState, source: Customer): QuoteUndoState {
  const { draft, newCustomer, sourceCustomerID, sourceCustomerAddress: before, shippingDestination } = quote;
  const { customer } = draft;
  if (newCustomer || quote.createdEstimate || !customer?.id || ![customer.id, sourceCustomerID].includes(source.id))
    return quote;
  const { name, company } = source;
  const contact = contactOf(source);
  const { sourceCustomerAddress } = contact;
  const followsAddress = before !== "" && shippingDestination === before && sourceCustomerAddress !== before;
  return {
    ...quote,
    draft: { ...draft, customer: { ...customer, name, company } },
    ...contact,
    ...(followsAddress && { shippingDestination: sourceCustomerAddress, shippingEstimate: null }),
  };
}
