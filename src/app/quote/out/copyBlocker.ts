import { needsCustomerTaxSelection } from "../../../core/quote/choices/followingChoices";
import type { QuoteModel } from "../quoteModel";
import { invalidLine, typingError } from "./pictureBlocker";

/**
 * Why the quote's text would tell a customer another total than its picture and Books will. Or null. What has no price yet
 * says so in the text, and holds nothing back.
 */
export function copyBlocker(quote: QuoteModel): string | null {
  const { state, choices, shipping } = quote;
  if (shipping.blocker) return shipping.blocker;
  if (!state.sheet.customTax && needsCustomerTaxSelection(state, choices.current)) {
    return "Choose this quote's tax treatment, or a Picture only rate, before copying it.";
  }
  return typingError(quote) ?? invalidLine(quote);
}
