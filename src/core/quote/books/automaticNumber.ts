import { defaultCompany } from "../../quotePicture/picture";
import { pictureData } from "../../quotePicture/pictureData";
import { booksBlocker, emptySheet, type QuoteSheet } from "../../quotePicture/quoteSheet";
import type { Decimal } from "../../values/decimal";
import { Draft, type QuoteDraft } from "../quoteDraft";
import type { QuoteUndoState } from "../quoteUndoState";
import type { BooksQuoteReference, CreatedEstimate } from "./booksRecords";

/**
 * Stores the automatic quote number together with the quote's printed content. When the content changes, the number is
 * removed.
 */
export function rememberAutomaticNumber(state: QuoteUndoState, number: string | null): QuoteUndoState {
  const { draft } = state;
  const of = quoteInBooks(state);
  return { ...state, automaticNumber: number ? { number, of, printedContent: printedContent(draft) } : null };
}

/** Fills in the quote number, unless the user has typed one. */
export function fillQuoteNumber(state: QuoteUndoState, number: string): QuoteUndoState {
  const { sheet, automaticNumber } = state;
  const isTyped = sheet.number !== "" && sheet.number !== automaticNumber?.number;
  return number === "" || isTyped ? state : rememberAutomaticNumber({ ...state, sheet: { ...sheet, number } }, number);
}

export function inBooksAs(state: QuoteUndoState, createdEstimate: CreatedEstimate): QuoteUndoState {
  return fillQuoteNumber({ ...state, createdEstimate }, numberFor(state.draft, createdEstimate));
}

/** Quote in Books with the same content, or else the one on which this quote is based. Null if there is neither. */
export function quoteInBooks({ createdEstimate, draft }: QuoteUndoState): BooksQuoteReference | null {
  return createdEstimate ?? draft.booksQuote;
}

/** Quote in Books with the same content as this quote, or else the one with the same number. Null if there is neither. */
export function quoteShown({ createdEstimate, automaticNumber }: QuoteUndoState): BooksQuoteReference | null {
  return createdEstimate ?? automaticNumber?.of ?? null;
}

/** Number of the quote in Books. Empty if the totals differ, so that no customer sees two totals under the same number. */
export function numberFor(draft: QuoteDraft, estimate: Pick<CreatedEstimate, "number" | "total">): string {
  return otherTotal(draft, estimate) ? "" : estimate.number;
}

/** Total in Books if it differs from the draft's total. Null if both are equal or Books gave no total. */
export function otherTotal(draft: QuoteDraft, { total }: Pick<CreatedEstimate, "total">): Decimal | null {
  return total && !Draft.total(draft)?.eq(total) ? total : null;
}

/** Removes a quote number that came from Books if the printed content has changed since. */
export function withoutOutdatedNumber(state: QuoteUndoState): QuoteUndoState {
  const { draft, automaticNumber } = state;
  if (!automaticNumber || automaticNumber.printedContent === printedContent(draft)) return state;
  return withoutAutomaticNumber(state);
}

/** Removes the quote number that came from Books, and records that Books no longer has the quote. */
export function noLongerInBooks(state: QuoteUndoState): QuoteUndoState {
  return { ...withoutAutomaticNumber(state), createdEstimate: null };
}

export function withoutAutomaticNumber(state: QuoteUndoState): QuoteUndoState {
  return { ...state, sheet: sheetAsTyped(state), automaticNumber: null };
}

/**
 * Quote number to show and print. A number from Books is hidden if the quote's total here differs from its total in
 * Books.
 */
export function shownNumber({ sheet, automaticNumber }: Pick<QuoteUndoState, "sheet" | "automaticNumber">): string {
  return sheet.number === automaticNumber?.number && booksBlocker(sheet) ? "" : sheet.number;
}

export function sheetAsTyped({ sheet, automaticNumber }: QuoteUndoState): QuoteSheet {
  return sheet.number === automaticNumber?.number ? { ...sheet, number: "" } : sheet;
}

function printedContent(draft: QuoteDraft): string {
  return JSON.stringify(pictureData(draft, emptySheet(), defaultCompany, "", 0));
}
