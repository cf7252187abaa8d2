import type { QuoteSheet } from "../../quotePicture/quoteSheet";
import { Format } from "../../values/format";
import { withID } from "../../values/lists";
import { followChoices, type QuoteChoices } from "../choices/followingChoices";
import type { QuoteDraft } from "../quoteDraft";
import { EMPTY_QUOTE, type QuoteUndoState } from "../quoteUndoState";
import { rememberAutomaticNumber } from "./automaticNumber";
import type { BooksChoice, CreatedEstimate } from "./booksRecords";

/** A quote that was made elsewhere, or at another time. */
export interface IncomingQuote {
  readonly draft: QuoteDraft;
  readonly sheet: QuoteSheet;
  /** The sheet's number, if it came from Books and wasn't typed. */
  readonly filledInNumber: string | null;
  /** The quote in Books that it is, until somebody changes it. */
  readonly estimate?: CreatedEstimate;
}

/** It stays as it was quoted: no default, customer or price list changes its tax, its location or its rates. */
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
 * With Books' own records where the choices have them, so that the next sync finds nothing to change, and Undo still
 * leads back to the quote before. What they lack stays as it came: they may be older than the quote.
 */
function withKnownChoices(quote: QuoteUndoState, choices: QuoteChoices): QuoteUndoState {
  const { draft } = quote;
  const found = followChoices(quote, choices, choices).draft;
  const tax = known(draft.tax, found.tax, choices.taxes);
  const taxExemption = known(draft.taxExemption, found.taxExemption, choices.taxExemptions);
  const location = known(draft.location, found.location, choices.locations);
  return { ...quote, draft: { ...draft, tax, taxExemption, location } };
}

/** A record that is listed but no longer fits is unresolved at once: Books would charge its tax at today's rate. */
function known<Choice extends BooksChoice>(came: Choice | null, found: Choice | null, listed: readonly Choice[]) {
  return found?.id || withID(listed, came?.id) ? found : came;
}
