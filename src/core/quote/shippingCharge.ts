import { Format } from "../values/format";
import type { QuoteDraft } from "./quoteDraft";
import type { QuoteUndoState } from "./quoteUndoState";
import type { ShippingEstimate } from "./shippingEstimate";
import { typedAmount } from "./typedAmount";

type Changes = Partial<QuoteUndoState>;

/** The charge is the person's own from now on, also while what they type is no amount. */
export function chargedByHand(draft: QuoteDraft, shippingText: string): Changes {
  const shippingCharge = typedAmount(shippingText);
  return {
    draft: shippingCharge ? { ...draft, shippingCharge } : draft,
    shippingText,
    shippingError: shippingCharge ? null : "Enter a non-negative shipping amount.",
    shippingEstimate: null,
    estimatedShipping: null,
  };
}

export function chargedByTheMile(draft: QuoteDraft, shippingEstimate: ShippingEstimate): Changes {
  const { amount } = shippingEstimate;
  return { ...chargedByHand(draft, Format.amountText(amount)), shippingEstimate, estimatedShipping: amount };
}

/** For a customer at this address. What was worked out for the one before goes; a typed charge stays. */
export function forOtherCustomer(state: QuoteUndoState, sourceCustomerAddress: string): QuoteUndoState {
  const charge = state.estimatedShipping && chargedByHand(state.draft, "");
  return { ...state, ...charge, shippingDestination: "", sourceCustomerAddress };
}
