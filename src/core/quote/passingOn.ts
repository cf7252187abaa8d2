import type { Customer } from "../customers/customer";
import { isSameCustomer } from "../newCustomers/newCustomer";
import { quoteInBooks } from "./books/automaticNumber";
import { type ChosenCustomer, chooseCustomer, freshQuote, type QuoteChoices } from "./choices/followingChoices";
import { type Inherited, isInheritedWhole, leftBehind } from "./inheritance";
import type { QuoteUndoState } from "./quoteUndoState";
import { customerDeliveryDestination } from "./shipping/deliveryAddress";
import { customerOf, isFor } from "./whose";

/**
 * The quote for whoever was chosen for it, for somebody who is still to be made, or for nobody. What somebody else had stays
 * known as theirs. `lastWhole` is the quote as they had it, if more has come to it since.
 */
export function passedOn(
  quote: QuoteUndoState,
  chosen: ChosenCustomer,
  source: Customer | null,
  choices: QuoteChoices,
  lastWhole: QuoteUndoState | null = null,
): QuoteUndoState {
  const isSame = quote.newCustomer !== null && source !== null && isSameCustomer(quote.newCustomer, source);
  // What was typed before there was anybody is for whoever is chosen first.
  const isKept = !customerOf(quote) || isFor(quote, chosen) || isSame;
  const isEarlier = isKept || isInheritedWhole(quote, freshQuote(choices));
  const inherited = isEarlier ? quote.inherited : inheritedFrom(lastWhole ?? quote);
  const isBack = chosen !== "new" && chosen?.id === inherited?.customerID; // Whoever was chosen by mistake in between changes nothing.
  const passed = {
    ...(isKept ? quote : leftBehind(quote)),
    inherited: isBack ? (inherited?.inherited ?? null) : inherited,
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

function inheritedFrom(quote: QuoteUndoState): Inherited | null {
  const { draft, sheet, inherited } = quote;
  const customer = customerOf(quote);
  const from = quoteInBooks(quote)?.number || "the quote";
  return customer && { from, name: customer.name, customerID: customer.id || null, draft, sheet, inherited };
}
