import { Format } from "../../values/format";
import type { QuoteDraft } from "../quoteDraft";
import type { QuoteUndoState } from "../quoteUndoState";
import { typedAmount } from "../typedAmount";
import type { ShippingEstimate } from "./shippingEstimate";

type Changes = Partial<QuoteUndoState>;

/** Applies a typed shipping charge and discards a calculated one, even if the typed text is invalid. */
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

/** True if the charge was calculated for an earlier address of the quote. */
export function isChargeOutdated({ estimatedShipping, shippingEstimate }: QuoteUndoState): boolean {
  return estimatedShipping !== null && !shippingEstimate;
}
