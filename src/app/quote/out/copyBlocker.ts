import { needsCustomerTaxSelection } from "../../../core/quote/choices/followingChoices";
import type { QuoteModel } from "../quoteModel";
import { invalidLine, typingError } from "./pictureBlocker";

/**
 * Why the quote can't be copied as text, such as a tax that isn't chosen yet. Null if it can. Lines without a price are
 * allowed, because the text marks them.
 */
export function copyBlocker(quote: QuoteModel): string | null {
  const { state, choices, shipping } = quote;
  if (shipping.blocker) return shipping.blocker;
  if (!state.sheet.customTax && needsCustomerTaxSelection(state, choices.current)) {
    return "Choose this quote's tax treatment, or a Picture only rate, before copying it.";
  }
  return typingError(quote) ?? invalidLine(quote);
}
