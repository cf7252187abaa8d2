import type { DiscountKind } from "../../core/quote/quoteView";
import { Decimal } from "../../core/values/decimal";
import { Format } from "../../core/values/format";
import { JSONValue } from "../../core/values/json";
import { trim } from "../../core/values/text";
import type { QuoteModel } from "./quoteModel";

/** The discount and the shipping charge, which count letter by letter as they are typed. */
export class QuoteCharges {
  constructor(private readonly quote: QuoteModel) {}

  /** Another kind starts at zero. */
  setDiscountKind(kind: DiscountKind): void {
    const { canEditDraft, draft, edits } = this.quote;
    if (!canEditDraft) return;
    const discount = kind === "none" ? null : { kind, value: Decimal.zero };
    edits.edit({ draft: { ...draft, discount }, discountText: "", discountError: null });
  }

  setDiscountText(discountText: string): void {
    const { canEditDraft, draft, edits } = this.quote;
    if (!canEditDraft || !draft.discount) return;
    const { kind } = draft.discount;
    const value = typedAmount(discountText);
    if (value && (kind === "amount" || value.lte(Decimal.hundred))) {
      edits.edit({ draft: { ...draft, discount: { kind, value } }, discountText, discountError: null });
    } else {
      edits.edit({ discountText, discountError: "Enter a nonnegative discount (percentage: 0–100)." });
    }
  }

  setShippingText(shippingText: string): void {
    const { canEditDraft, draft, edits } = this.quote;
    if (!canEditDraft) return;
    const shippingCharge = typedAmount(shippingText);
    if (shippingCharge) edits.edit({ draft: { ...draft, shippingCharge }, shippingText, shippingError: null });
    else edits.edit({ shippingText, shippingError: "Enter a non-negative shipping amount." });
  }

  /** "25" becomes "25.00", which is no step to undo. */
  finishEditingShipping(): void {
    const { canEditDraft, draft, edits, state } = this.quote;
    if (!canEditDraft || state.shippingError || trim(state.shippingText) === "") return;
    edits.absorb({ shippingText: Format.amountText(draft.shippingCharge) });
  }
}

/** Zero for a blank text, null for one that is no amount. */
function typedAmount(text: string): Decimal | null {
  const amount = trim(text) === "" ? Decimal.zero : JSONValue.number(text);
  return amount?.isNegative() ? null : amount;
}
