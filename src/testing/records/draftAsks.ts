import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { CUSTOMER_SEARCH } from "../../core/customers/customerSearch";
import { DirectoryIndex } from "../../core/directory/directoryIndex";
import {
  type DraftAsk,
  type DraftChange,
  type DraftContext,
  type DraftProposal,
  EMPTY_PROPOSAL,
} from "../../core/drafting/draft";
import { makeDraft, type QuoteDraft } from "../../core/quote/quoteDraft";
import { EMPTY_QUOTE, type QuoteUndoState } from "../../core/quote/quoteUndoState";
import { dec } from "../../core/values/decimal";

/** Quote and catalog for which the AI makes a draft. */
export function draftContext(
  draft: Partial<QuoteDraft> = {},
  quote: Partial<QuoteUndoState> = {},
  items: readonly InventoryItem[] = [],
): DraftContext {
  return {
    items,
    quote: { ...EMPTY_QUOTE, ...quote, draft: makeDraft(draft) },
    customers: DirectoryIndex.of(CUSTOMER_SEARCH, []),
    currencyCode: "USD",
    pricesFromList: () => false,
  };
}

export function draftAsk(said: string, changes: Partial<DraftAsk> = {}): DraftAsk {
  return { readings: [said], pending: null, answered: null, earlier: [], note: null, ...changes };
}

/** Ticked line of an AI draft that changes the quantity from 0 to `after`. */
export function draftChange(sku: string, after: string, changes: Partial<DraftChange> = {}): DraftChange {
  return {
    ...{ sku, name: sku, lineID: null, item: null, before: dec("0"), after: dec(after), rate: null, price: null },
    ...{ listed: false, included: true, fresh: false, assumed: false, reason: "", area: "", pair: null },
    ...changes,
  };
}

export function draftOf(changes: readonly DraftChange[], others: Partial<DraftProposal> = {}): DraftProposal {
  return { ...EMPTY_PROPOSAL, changes, ...others };
}
