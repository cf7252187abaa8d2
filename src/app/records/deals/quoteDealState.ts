import { type QuoteDealState, quoteDealTitle } from "../../../core/records/deals/quoteDeal";
import { QuoteDeals } from "../../../core/records/deals/quoteDeals";
import type { QuoteDealView } from "../../../core/records/deals/quoteDealView";
import { joinPresent } from "../../../core/values/text";
import type { QuoteDealModel } from "./quoteDealModel";

/** What the quote editor shows about the quote's CRM deal. Null unless a quote is open that the user may edit. */
export function quoteDealViewState(model: QuoteDealModel): QuoteDealView | null {
  const { isOpen, state, isLoading, isChanging, canReopen, message } = model;
  if (!isOpen) return null;
  return {
    loading: isLoading || isChanging,
    linked: state && linkedDeal(model, state),
    none: state?.dealID === null ? "This quote isn't linked to a deal." : null,
    picker: state && !canReopen ? picker(model, state) : null,
    note: state && note(state),
    message,
    showReopen: canReopen,
  };
}

/**
 * Deal to which the quote is linked. Null if there is none. If the service can't read the deal, its ID is shown as the
 * name.
 */
function linkedDeal({ canUnlink }: QuoteDealModel, state: QuoteDealState): QuoteDealView["linked"] {
  const { dealID, deal } = state;
  if (dealID === null) return null;
  return {
    name: deal?.name ?? `Deal ${dealID}`,
    details: joinPresent([deal?.dealIDNumber ?? "", deal?.stage ?? ""], " · "),
    hasCRMPage: deal?.crmURL != null,
    hasDriveFolder: deal?.driveFolderURL != null,
    showUnlink: QuoteDeals.changeable(state),
    unlinkDisabled: !canUnlink,
  };
}

function picker(model: QuoteDealModel, state: QuoteDealState): QuoteDealView["picker"] {
  if (!QuoteDeals.changeable(state) || state.deals.length === 0) return null;
  return {
    choice: model.choice,
    options: state.deals.map(deal => ({ value: deal.id, title: quoteDealTitle(deal) })),
    disabled: !model.canChange,
    linkLabel: model.isChanging ? "Saving…" : "Link deal",
    linkDisabled: !model.canLink,
  };
}

function note(state: QuoteDealState): string | null {
  const { deals, status, crmConnected, crmMessage } = state;
  if (crmMessage || !crmConnected) return crmMessage || "The Plandrel isn't connected to Zoho CRM.";
  if (!QuoteDeals.changeable(state)) return `The deal of a quote that is ${status} can't be changed.`;
  return deals.length === 0 ? "The customer has no deals in Zoho CRM." : null;
}
