import type { QuoteSheet } from "../../quotePicture/quoteSheet";
import { Format } from "../../values/format";
import { withID } from "../../values/lists";
import { followChoices, type QuoteChoices } from "../choices/followingChoices";
import type { QuoteDraft } from "../quoteDraft";
import { EMPTY_QUOTE, type QuoteUndoState } from "../quoteUndoState";
import { rememberAutomaticNumber } from "./automaticNumber";
import type { BooksChoice, CreatedEstimate } from "./booksRecords";

/** Quote from Books, a picture or pasted text that replaces the quote in the composer. */
export interface IncomingQuote {
  readonly draft: QuoteDraft;
  readonly sheet: QuoteSheet;
  /** Quote number that came from Books. Null or empty if there is none, or if the user typed it. */
  readonly filledInNumber: string | null;
  /** Quote in Books from which this quote was loaded. The link is removed when the user edits the quote. */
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
 * Updates the quote's tax, exemption and location from Books. Keeps those that `choices` lacks, because its lists may
 * be older than the quote.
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
 * Returns the tax, exemption or location for a loaded quote. `came` is the loaded one, and `found` is its current
 * version in Books.
 */
function known<Choice extends BooksChoice>(came: Choice | null, found: Choice | null, listed: readonly Choice[]) {
  return found?.id || withID(listed, came?.id) ? found : came;
}
