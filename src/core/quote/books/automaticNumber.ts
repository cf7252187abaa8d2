import { defaultCompany } from "../../quotePicture/picture";
import { pictureData } from "../../quotePicture/pictureData";
import { booksBlocker, emptySheet, type QuoteSheet } from "../../quotePicture/quoteSheet";
import type { Decimal } from "../../values/decimal";
import { Draft, type QuoteDraft } from "../quoteDraft";
import type { QuoteUndoState } from "../quoteUndoState";
import type { BooksQuoteReference, CreatedEstimate } from "./booksRecords";

/** The number stands for the quote as it is now. */
export function rememberAutomaticNumber(state: QuoteUndoState, number: string | null): QuoteUndoState {
  const { draft } = state;
  const of = quoteInBooks(state);
  return { ...state, automaticNumber: number ? { number, of, printedContent: printedContent(draft) } : null };
}

/** A number that the person typed stays. */
export function fillQuoteNumber(state: QuoteUndoState, number: string): QuoteUndoState {
  const { sheet, automaticNumber } = state;
  const isTyped = sheet.number !== "" && sheet.number !== automaticNumber?.number;
  return number === "" || isTyped ? state : rememberAutomaticNumber({ ...state, sheet: { ...sheet, number } }, number);
}

export function inBooksAs(state: QuoteUndoState, createdEstimate: CreatedEstimate): QuoteUndoState {
  return fillQuoteNumber({ ...state, createdEstimate }, numberFor(state.draft, createdEstimate));
}

/** The quote in Books that this one is, or came from. */
export function quoteInBooks({ createdEstimate, draft }: QuoteUndoState): BooksQuoteReference | null {
  return createdEstimate ?? draft.booksQuote;
}

/** The quote in Books for which a customer takes this one: it is that one, or prints its number. */
export function quoteShown({ createdEstimate, automaticNumber }: QuoteUndoState): BooksQuoteReference | null {
  return createdEstimate ?? automaticNumber?.of ?? null;
}

/** For whoever changes a quote that Books has. */
export function useOf(name: string): string {
  return `What you change makes a new quote. To change ${name} itself, edit it in Quotes.`;
}

/** The number of a quote in Books, or none if Books' total is another: no customer is to see two under one number. */
export function numberFor(draft: QuoteDraft, estimate: Pick<CreatedEstimate, "number" | "total">): string {
  return otherTotal(draft, estimate) ? "" : estimate.number;
}

/** What Books sums the quote up to, if that is another total than the draft's. */
export function otherTotal(draft: QuoteDraft, { total }: Pick<CreatedEstimate, "total">): Decimal | null {
  return total && !Draft.total(draft)?.eq(total) ? total : null;
}

/** A customer must never hold a picture whose number is that of another quote in Books. */
export function withoutOutdatedNumber(state: QuoteUndoState): QuoteUndoState {
  const { draft, automaticNumber } = state;
  if (!automaticNumber || automaticNumber.printedContent === printedContent(draft)) return state;
  return withoutAutomaticNumber(state);
}

/** Somebody has deleted it there, so that its number is nobody's. */
export function noLongerInBooks(state: QuoteUndoState): QuoteUndoState {
  return { ...withoutAutomaticNumber(state), createdEstimate: null };
}

export function withoutAutomaticNumber(state: QuoteUndoState): QuoteUndoState {
  return { ...state, sheet: sheetAsTyped(state), automaticNumber: null };
}

/** The quote that has the number from Books lacks the sheet's own charges. While there are any, nobody is to see it. */
export function shownNumber({ sheet, automaticNumber }: Pick<QuoteUndoState, "sheet" | "automaticNumber">): string {
  return sheet.number === automaticNumber?.number && booksBlocker(sheet) ? "" : sheet.number;
}

export function sheetAsTyped({ sheet, automaticNumber }: QuoteUndoState): QuoteSheet {
  return sheet.number === automaticNumber?.number ? { ...sheet, number: "" } : sheet;
}

function printedContent(draft: QuoteDraft): string {
  return JSON.stringify(pictureData(draft, emptySheet(), defaultCompany, "", 0));
}
