import { Format } from "../../values/format";
import type { QuoteDraft } from "../quoteDraft";
import type { QuoteUndoState } from "../quoteUndoState";
import { typedAmount } from "../typedAmount";
import type { ShippingEstimate } from "./shippingEstimate";

type Changes = Partial<QuoteUndoState>;

/** The charge is the person's own from now on, also while what they type is no amount. */
export function chargedByHand(draft: QuoteDraft, shippingText: string): Changes {
  const typed = typedAmount(shippingText);
  const shippingCharge = typed && Format.roundedAmount(typed);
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

/** It was worked out, and not for the address that the quote has now. */
export function isChargeOutdated({ estimatedShipping, shippingEstimate }: QuoteUndoState): boolean {
  return estimatedShipping !== null && !shippingEstimate;
}
