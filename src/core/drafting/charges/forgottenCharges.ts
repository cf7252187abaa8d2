import type { QuoteUndoState } from "../../quote/quoteUndoState";
import type { DraftAnswer } from "../answer/draftAnswer";
import type { DraftPricing } from "../draft";
import type { Heard } from "../words/heard";
import { ASKED, askedIn } from "../words/requests";
import { CHARGES, type ChargeName } from "./charges";
import { amountOf, chargesOf } from "./quoteCharges";

const NAMES = Object.keys(CHARGES) as readonly ChargeName[];

interface Drafted {
  readonly pricing: DraftPricing;
  /** True if the answer replaces the quote's lines. */
  readonly isNewQuote: boolean;
  /** Charges that were forgotten in the turns before. */
  readonly earlier: readonly ChargeName[];
}

/**
 * Finds the quote's charges that the draft leaves as they are, although the user asked for others or for a new quote.
 */
export function forgottenCharges(
  { dropPricing }: DraftAnswer,
  { earlier, isNewQuote, pricing }: Drafted,
  { another, latest }: Heard,
  quote: QuoteUndoState,
): readonly ChargeName[] {
  const asks = (pattern: RegExp) => latest.some(text => askedIn(text, pattern));
  const isForgotten = (name: ChargeName) => {
    if (earlier.includes(name)) return true;
    if (name === "tax") return asks(ASKED.none) || asks(ASKED.exempt);
    const amount = amountOf(name, chargesOf(quote));
    // "The same discount" keeps it. Without the charge's name, an amount may be a size: "take one of the thirties off".
    if (mentions(latest, name)) return another(amount, CHARGES[name].field);
    return !amount.isZero() && (isNewQuote || (name === "delivery" && asks(ASKED.pickup)));
  };
  const isSet = (name: ChargeName) => dropPricing.includes(name) || CHARGES[name].keys.some(key => key in pricing);
  return NAMES.filter(name => !isSet(name) && isForgotten(name));
}

export function mentions(said: readonly string[], name: ChargeName): boolean {
  return said.some(text => CHARGES[name].pattern.test(text.replaceAll("%", " percent")));
}
