import type { QuoteUndoState } from "../../core/quote/quoteUndoState";
import { deepEqual } from "../../core/values/equal";

/** The quote before a draft was applied, and right after. */
export interface DraftUndoRecord {
  readonly before: QuoteUndoState;
  readonly after: QuoteUndoState;
}

/** Nothing has changed but that the quote may be in Books by now. */
export function isAsApplied({ after }: DraftUndoRecord, now: QuoteUndoState): boolean {
  return after === now || deepEqual(withoutBooks(after), withoutBooks(now));
}

/** All that a draft is made over is the same. What Books' choices bring by themselves doesn't count. */
export function isAsDrafted(before: QuoteUndoState, now: QuoteUndoState): boolean {
  return before === now || deepEqual(draftedOver(before), draftedOver(now));
}

function withoutBooks({ createdEstimate, automaticNumber, sheet, ...state }: QuoteUndoState) {
  return { ...state, sheet: { ...sheet, number: "" } };
}

function draftedOver({ draft, sheet, usesDefaultTax, newCustomer, ...state }: QuoteUndoState) {
  const { lines, customer, discount, priceList, shippingCharge, tax, taxExemption } = draft;
  return {
    ...{ discount, shippingCharge, newCustomer },
    lines: lines.map(({ sourceItemID, sku, quantity, rate }) => [sourceItemID, sku, quantity, rate]),
    customerID: customer?.id,
    priceListID: priceList?.id,
    taxID: usesDefaultTax ? null : (tax?.id ?? taxExemption?.id),
    sheet: { ...sheet, number: "" },
    typed: [state.discountText, state.shippingText],
  };
}
