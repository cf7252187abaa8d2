import type { Customer } from "../customers/customer";
import { contactOf } from "./passingOn";
import type { QuoteUndoState } from "./quoteUndoState";

/**
 * The quote with its customer as they are now in Zoho. Its tax and its lines stay. So does anybody else's quote, and one
 * that is in Books already: with another name it would count as a new quote, and be offered to be created again.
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
