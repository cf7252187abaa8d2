/*
 * Connects the page's checkout actions to the checkouts model and its list. Starting a checkout,
 * or checking whether it can start again, requires the ID of the quote now shown, while checking
 * and cancelling take the ID of a checkout.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { CheckoutIntents } from "../../core/checkout/checkoutView";
import { withText } from "../bridge/arguments";

export function checkoutIntents(app: AppModel): IntentTable<CheckoutIntents> {
  const { checkouts } = app;
  const { list } = checkouts;
  // The shown quote is read when the intent runs, so a click made just before another quote
  // appeared is ignored. This matters for start, which isn't given an ID.
  const forShownQuote = (act: (quoteID: string) => void) =>
    withText(id => {
      if (id === app.shownQuote?.id) act(id);
    });
  return {
    startCheckout: forShownQuote(() => checkouts.start()),
    checkStartAgain: forShownQuote(id => checkouts.checkAgain(id)),
    checkCheckout: withText(id => checkouts.change(id, "check")),
    cancelCheckout: withText(id => checkouts.change(id, "cancel")),
    showCheckouts: () => list.open(),
    closeCheckouts: () => list.close(),
    refreshCheckouts: () => list.refresh(),
    moreCheckouts: () => list.more(),
  };
}
