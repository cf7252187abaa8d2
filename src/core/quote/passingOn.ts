import type { Customer } from "../customers/customer";
import { isSameCustomer } from "../newCustomers/newCustomer";
import { type ChosenCustomer, chooseCustomer, freshQuote, type QuoteChoices } from "./choices/followingChoices";
import { handedOver } from "./inheritance";
import type { QuoteUndoState } from "./quoteUndoState";
import { customerDeliveryDestination } from "./shipping/deliveryAddress";
import { customerOf, isFor } from "./whose";

/**
 * The quote for whoever was chosen for it, for somebody who is still to be made, or for nobody. `lastWhole` is the quote as
 * its customer had it, if more has come to it since.
 */
export function passedOn(
  quote: QuoteUndoState,
  chosen: ChosenCustomer,
  source: Customer | null,
  choices: QuoteChoices,
  lastWhole: QuoteUndoState | null = null,
): QuoteUndoState {
  const isSame = quote.newCustomer !== null && source !== null && isSameCustomer(quote.newCustomer, source);
  const isMatched = chosen !== null && quote.draft.customer?.id === ""; // Somebody has to say whom an import means.
  // What was typed before there was anybody is for whoever is chosen first.
  const isTheirs = !customerOf(quote) || isFor(quote, chosen) || isSame || isMatched;
  const passed = {
    ...(isTheirs ? quote : handedOver(quote, lastWhole ?? quote, freshQuote(choices))),
    sourceCustomerID: source?.id ?? null,
    ...contactOf(source),
    newCustomer: null,
  };
  return chooseCustomer(passed, chosen, choices);
}

/** How the quote reaches its customer, by their record in Customers. */
export function contactOf(
  source: Customer | null,
): Pick<QuoteUndoState, "sourceCustomerPhone" | "sourceCustomerAddress"> {
  if (!source) return { sourceCustomerPhone: "", sourceCustomerAddress: "" };
  return {
    sourceCustomerPhone: source.mobile || source.phone,
    sourceCustomerAddress: customerDeliveryDestination(source),
  };
}
