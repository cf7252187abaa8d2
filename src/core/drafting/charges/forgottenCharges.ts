import type { QuoteUndoState } from "../../quote/quoteUndoState";
import type { DraftAnswer } from "../answer/draftAnswer";
import type { DraftProposal } from "../draft";
import type { Heard } from "../words/heard";
import { ASKED, askedIn } from "../words/requests";
import { CHARGES, type ChargeName } from "./charges";
import { amountOf, chargesOf } from "./quoteCharges";

const NAMES = ["discount", "delivery", "assemblyFee"] as const;

/**
 * Finds the quote's charges that the draft leaves as they are, although the user asked for others or for a new quote.
 */
export function forgottenCharges(
  { dropPricing }: DraftAnswer,
  before: DraftProposal,
  { pricing, startOver }: Pick<DraftProposal, "pricing" | "startOver">,
  { another, latest }: Heard,
  quote: QuoteUndoState,
): readonly ChargeName[] {
  const isSet = (name: ChargeName) => dropPricing.includes(name) || CHARGES[name].keys.some(key => key in pricing);
  const earlier = before.startOver && !startOver ? [] : before.forgotten.charges;
  const isNewJob = startOver && !before.startOver;
  const said = latest.map(text => text.replaceAll("%", " percent"));
  const charges = NAMES.filter(name => {
    const { field, pattern } = CHARGES[name];
    const amount = amountOf(name, chargesOf(quote));
    const isNamed = said.some(text => pattern.test(text));
    // Without the charge's name, the amount may be a size: "take one of the thirties off".
    if (isNamed && another(amount, field)) return true;
    if (name === "delivery" && !amount.isZero() && latest.some(text => askedIn(text, ASKED.pickup))) return true;
    // "The same discount" keeps it.
    return ((isNewJob && !amount.isZero()) || earlier.includes(name)) && !isNamed;
  });
  const isTaxOff = latest.some(text => askedIn(text, ASKED.none) || askedIn(text, ASKED.exempt));
  return [...charges, ...(isTaxOff ? (["tax"] as const) : [])].filter(name => !isSet(name));
}
