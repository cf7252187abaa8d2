import type { QuoteSheet } from "../../quotePicture/quoteSheet";
import { Format } from "../../values/format";
import { withID } from "../../values/lists";
import { followChoices, type QuoteChoices } from "../choices/followingChoices";
import type { QuoteDraft } from "../quoteDraft";
import { EMPTY_QUOTE, type QuoteUndoState } from "../quoteUndoState";
import { rememberAutomaticNumber } from "./automaticNumber";
import type { BooksChoice, CreatedEstimate } from "./booksRecords";

/** Quote that replaces the one in the quote pane. It was loaded from Books, a picture or pasted text. */
export interface IncomingQuote {
  readonly draft: QuoteDraft;
  readonly sheet: QuoteSheet;
  /** Quote number that came from Books. Null or empty if there is none, or if the user typed it. */
  readonly filledInNumber: string | null;
  /** Quote in Books from which this quote was loaded. Missing if it came from a picture or text. */
  readonly estimate?: CreatedEstimate;
}

/**
 * Composer state for an incoming quote. Tax, location and rates stay as quoted, even if the defaults or the price list
 * differ.
 */
export function takenOverQuote(incoming: IncomingQuote, choices: QuoteChoices): QuoteUndoState {
  const { draft, sheet, filledInNumber, estimate = null } = incoming;
  const quote = {
    ...EMPTY_QUOTE,
    draft,
    sheet,
    preservedRateLineIDs: new Set(draft.lines.map(line => line.sourceItemID)),
    discountText: draft.discount?.value.toString() ?? "",
    shippingText: Format.amountText(draft.shippingCharge),
    usesDefaultTax: false,
    preservesImportedChoices: true,
    createdEstimate: estimate,
  };
  return rememberAutomaticNumber(withKnownChoices(quote, choices), filledInNumber);
}

/**
 * Updates the quote's tax, exemption and location from `choices`. If one is missing there, it stays, because `choices`
 * may be outdated.
 */
function withKnownChoices(quote: QuoteUndoState, choices: QuoteChoices): QuoteUndoState {
  const { draft } = quote;
  const found = followChoices(quote, choices, choices).draft;
  const tax = known(draft.tax, found.tax, choices.taxes);
  const taxExemption = known(draft.taxExemption, found.taxExemption, choices.taxExemptions);
  const location = known(draft.location, found.location, choices.locations);
  return { ...quote, draft: { ...draft, tax, taxExemption, location } };
}

/**
 * Returns `found`, the current version of a loaded quote's tax, exemption or location. Keeps `came`, the loaded one, if
 * `listed` lacks it. After a change of the tax rate in Books, `found` has no ID.
 */
function known<Choice extends BooksChoice>(came: Choice | null, found: Choice | null, listed: readonly Choice[]) {
  return found?.id || withID(listed, came?.id) ? found : came;
}
