import { sheetAsTyped } from "../../core/quote/automaticNumber";
import type { QuoteUndoState } from "../../core/quote/quoteUndoState";
import { deepEqual } from "../../core/values/equal";
import type { QuoteEdits } from "../quote/quoteEdits";

/** A quote that a draft is about to change. */
export interface DraftStart {
  readonly before: QuoteUndoState;
  /** Of the quote's edits by then. With the next one `before` is no quote to go back to. */
  readonly historyEnds: number;
}

/** The quote before a draft was applied, and right after. */
export interface DraftUndoRecord extends DraftStart {
  readonly after: QuoteUndoState;
}

export function draftStart({ state, historyEnds }: QuoteEdits): DraftStart {
  return { before: state, historyEnds };
}

/** Nothing has changed but that the quote may be in Books by now. */
export function isAsApplied({ after, historyEnds }: DraftUndoRecord, now: DraftStart): boolean {
  if (historyEnds !== now.historyEnds) return false;
  return after === now.before || deepEqual(withoutBooks(after), withoutBooks(now.before));
}

/** All that a draft is made over is the same. What Books' choices bring by themselves doesn't count. */
export function isAsDrafted(before: QuoteUndoState, now: QuoteUndoState): boolean {
  return before === now || deepEqual(draftedOver(before), draftedOver(now));
}

function withoutBooks(quote: QuoteUndoState) {
  const { createdEstimate, automaticNumber, ...state } = quote;
  return { ...state, sheet: sheetAsTyped(quote) };
}

function draftedOver({ draft, sheet, usesDefaultTax, newCustomer, ...state }: QuoteUndoState) {
  const { lines, customer, discount, priceList, shippingCharge, tax, taxExemption } = draft;
  return {
    ...{ discount, shippingCharge, newCustomer },
    lines: lines.map(({ sourceItemID, sku, quantity, rate }) => [sourceItemID, sku, quantity, rate]),
    customerID: customer?.id,
    priceListID: priceList?.id,
    taxID: usesDefaultTax ? "default" : (tax?.id ?? taxExemption?.id),
    sheet: { ...sheet, number: "" },
    typed: [state.discountText, state.shippingText],
  };
}
