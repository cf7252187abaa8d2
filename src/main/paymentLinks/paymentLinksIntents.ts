/*
 * Forwards the panel's payment link intents to `paymentLinks` of the app model and keeps no state
 * of its own. Entries with arguments are wrapped in `withText` or `withTexts`, except
 * `closePaymentLink`, which checks its two values itself.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { PaymentLinksIntents } from "../../core/paymentLinks/paymentLinksView";
import { trim } from "../../core/values/text";
import { withText, withTexts } from "../bridge/arguments";

export function paymentLinksIntents({ paymentLinks }: AppModel): IntentTable<PaymentLinksIntents> {
  return {
    beginPaymentRequest: () => paymentLinks.beginRequest(),
    setPaymentAmount: withTexts((quoteID, text) => paymentLinks.typeAmount(quoteID, text)),
    requestPayment: withText(quoteID => paymentLinks.requestPayment(quoteID)),
    cancelPaymentRequest: withText(quoteID => paymentLinks.cancelRequest(quoteID)),
    refreshPaymentLinks: () => paymentLinks.refresh(),
    copyPaymentLink: withText(id => paymentLinks.copyLink(id)),
    openPaymentLink: withText(id => paymentLinks.openLink(id)),
    retryPaymentLink: withText(id => paymentLinks.retry(id)),
    checkPaymentLink: withText(id => paymentLinks.check(id)),
    cancelPaymentLink: withText(id => paymentLinks.cancel(id)),
    // Does nothing unless both values are strings. The note goes through `trim` before it is
    // handed on.
    closePaymentLink: (id, note) => {
      if (typeof id === "string" && typeof note === "string") paymentLinks.closeByHand(id, trim(note));
    },
  };
}
