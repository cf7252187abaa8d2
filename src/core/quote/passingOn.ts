import type { Customer } from "../customers/customer";
import { isSameCustomer, walkInOf } from "../newCustomers/newCustomer";
import { type ChosenCustomer, chooseCustomer, freshQuote, type QuoteChoices } from "./choices/followingChoices";
import { handedOver, withOwnQuote } from "./inheritance";
import type { QuoteUndoState } from "./quoteUndoState";
import { customerDeliveryDestination } from "./shipping/deliveryAddress";
import { customerOf, isFor } from "./whose";

/**
 * Changes the quote's customer to `chosen`. Null removes the customer. `lastWhole` is the last version that the old
 * customer received.
 */
export function passedOn(
  quote: QuoteUndoState,
  chosen: ChosenCustomer,
  source: Customer | null,
  choices: QuoteChoices,
  lastWhole: QuoteUndoState | null = null,
): QuoteUndoState {
  const isSame = quote.newCustomer !== null && source !== null && isSameCustomer(quote.newCustomer, source);
  const isMatched = chosen !== null && quote.draft.customer?.id === ""; // An imported quote only names its customer, and the user picks the record.
  // Data entered before any customer was chosen belongs to the first one chosen.
  const isTheirs = !customerOf(quote) || isFor(quote, chosen) || isSame || isMatched;
  const passed = {
    ...(isTheirs ? quote : handedOver(quote, lastWhole ?? quote, freshQuote(choices))),
    sourceCustomerID: source?.id ?? null,
    ...contactOf(source),
    newCustomer: null,
    walkIn: quote.draft.customer && lastWhole ? null : quote.walkIn, // Dropped once the customer has received the quote.
  };
  return withOwnQuote(chooseCustomer(chosen ? passed : withWalkIn(passed), chosen, choices));
}

/** Puts the name and phone back on the picture after the form for a new customer was given up. */
function withWalkIn(quote: QuoteUndoState): QuoteUndoState {
  const { walkIn, sheet } = quote;
  return walkIn && !walkInOf(sheet) ? { ...quote, sheet: { ...sheet, ...walkIn }, walkIn: null } : quote;
}

/** Phone number and delivery address from the customer's record. Both are empty without a record. */
export function contactOf(
  source: Customer | null,
): Pick<QuoteUndoState, "sourceCustomerPhone" | "sourceCustomerAddress"> {
  if (!source) return { sourceCustomerPhone: "", sourceCustomerAddress: "" };
  return {
    sourceCustomerPhone: source.mobile || source.phone,
    sourceCustomerAddress: customerDeliveryDestination(source),
  };
}
