import { defaultCompany } from "../quotePicture/picture";
import { pictureData } from "../quotePicture/pictureData";
import { emptySheet, type QuoteSheet } from "../quotePicture/quoteSheet";
import type { CreatedEstimate } from "./booksRecords";
import type { QuoteDraft } from "./quoteDraft";
import type { QuoteUndoState } from "./quoteUndoState";

/** The number stands for the quote as it is now. */
export function rememberAutomaticNumber(state: QuoteUndoState, number: string | null): QuoteUndoState {
  return { ...state, automaticNumber: number ? { number, printedContent: printedContent(state.draft) } : null };
}

/** A number that the person typed stays. */
export function fillQuoteNumber(state: QuoteUndoState, number: string): QuoteUndoState {
  const { sheet, automaticNumber } = state;
  const isTyped = sheet.number !== "" && sheet.number !== automaticNumber?.number;
  return number === "" || isTyped ? state : rememberAutomaticNumber({ ...state, sheet: { ...sheet, number } }, number);
}

export function inBooksAs(state: QuoteUndoState, createdEstimate: CreatedEstimate): QuoteUndoState {
  return fillQuoteNumber({ ...state, createdEstimate }, createdEstimate.number);
}

/** A customer must never hold a picture whose number is that of another quote in Books. */
export function withoutOutdatedNumber(state: QuoteUndoState): QuoteUndoState {
  const { draft, automaticNumber } = state;
  if (!automaticNumber || automaticNumber.printedContent === printedContent(draft)) return state;
  return { ...state, sheet: sheetAsTyped(state), automaticNumber: null };
}

/** Without the number that came from Books. */
export function sheetAsTyped({ sheet, automaticNumber }: QuoteUndoState): QuoteSheet {
  return sheet.number === automaticNumber?.number ? { ...sheet, number: "" } : sheet;
}

function printedContent(draft: QuoteDraft): string {
  return JSON.stringify(pictureData(draft, emptySheet(), defaultCompany, "", 0));
}
