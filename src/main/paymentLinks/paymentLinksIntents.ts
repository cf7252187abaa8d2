import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { PaymentLinksIntents } from "../../core/paymentLinks/paymentLinksView";
import { trim } from "../../core/values/text";
import { withText } from "../bridge/arguments";

export function paymentLinksIntents({ paymentLinks }: AppModel): IntentTable<PaymentLinksIntents> {
  return {
    beginPaymentRequest: () => paymentLinks.beginRequest(),
    setPaymentAmount: withText(text => paymentLinks.typeAmount(text)),
    requestPayment: () => paymentLinks.requestPayment(),
    cancelPaymentRequest: () => paymentLinks.cancelRequest(),
    refreshPaymentLinks: () => paymentLinks.refresh(),
    copyPaymentLink: withText(id => paymentLinks.copyLink(id)),
    openPaymentLink: withText(id => paymentLinks.openLink(id)),
    retryPaymentLink: withText(id => paymentLinks.retry(id)),
    checkPaymentLink: withText(id => paymentLinks.check(id)),
    cancelPaymentLink: withText(id => paymentLinks.cancel(id)),
    closePaymentLink: (id, note) => {
      if (typeof id === "string" && typeof note === "string") paymentLinks.closeByHand(id, trim(note));
    },
  };
}
