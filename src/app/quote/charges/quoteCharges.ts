import { inCents } from "../../../core/quote/quoteDraft";
import type { DiscountKind } from "../../../core/quote/quoteView";
import { typedAmount, typedPercentage } from "../../../core/quote/typedAmount";
import { Decimal } from "../../../core/values/decimal";
import type { QuoteModel } from "../quoteModel";

/** Changes the quote's discount. Shipping and tax have separate classes. */
export class QuoteCharges {
  constructor(private readonly quote: QuoteModel) {}

  /** Chooses between an amount, a percentage and no discount. The value starts again at zero. */
  setDiscountKind(kind: DiscountKind): void {
    const discount = kind === "none" ? null : { kind, value: Decimal.zero };
    const change = () => {
      const { draft, edits } = this.quote;
      edits.edit({ draft: { ...draft, discount }, discountText: "", discountError: null });
    };
    this.quote.change(change, { again: ({ charges }) => charges.setDiscountKind(kind) });
  }

  setDiscountText(discountText: string): void {
    const change = () => {
      const { draft, edits } = this.quote;
      if (!draft.discount) return;
      const { kind } = draft.discount;
      const value = kind === "amount" ? typedAmount(discountText) : typedPercentage(discountText);
      if (value) {
        edits.edit({ draft: { ...draft, discount: inCents({ kind, value }) }, discountText, discountError: null });
      } else {
        edits.edit({ discountText, discountError: "Enter a nonnegative discount (percentage: 0–100)." });
      }
    };
    this.quote.change(change, {
      typed: { discountText },
      again: ({ charges }) => charges.setDiscountText(discountText),
    });
  }
}
