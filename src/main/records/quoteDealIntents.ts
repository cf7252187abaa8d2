/*
 * Maps the page's requests about a quote's deal to the deal model, which keeps the state between
 * choosing, linking and unlinking.
 */
import type { QuoteDealModel } from "../../app/records/deals/quoteDealModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { QuoteDealIntents } from "../../core/records/deals/quoteDealView";
import { isOneOf } from "../../core/values/equal";
import { withText } from "../bridge/arguments";

export function quoteDealIntents(deal: QuoteDealModel): IntentTable<QuoteDealIntents> {
  return {
    chooseQuoteDeal: withText(dealID => deal.choose(dealID)),
    linkQuoteDeal: () => deal.link(),
    unlinkQuoteDeal: () => deal.unlink(),
    reopenQuoteDeal: () => deal.reopen(),
    openQuoteDealLink: page => {
      // The page sends a name and not an address, and names other than these two are ignored.
      if (isOneOf(["crm", "drive"] as const, page)) deal.openPage(page);
    },
  };
}
