/*
 * Routes the page's refund requests, nearly all of which name the invoice they are about. Edits to
 * what is refunded go to that invoice's form, found through `of`, while opening, starting,
 * checking, closing and the cash steps go to `refunds` itself. Values from the page are checked
 * against their types or lists of allowed values first, and a request that doesn't fit is dropped.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { readCloseAnswers } from "../../core/refunds/card/closeAnswers";
import { UNIT_FIELDS } from "../../core/refunds/record/refundUnits";
import type { RefundIntents } from "../../core/refunds/refundView";
import { isOneOf } from "../../core/values/equal";
import { withText, withTexts } from "../bridge/arguments";

export function refundIntents(app: AppModel): IntentTable<RefundIntents> {
  const { refunds } = app;
  // Looks the form up anew for each request, so no handler holds on to an earlier form.
  const of = (invoiceID: string) => refunds.forms.of(invoiceID);
  return {
    openRefund: withText(id => {
      // Opens only for the document that is shown now, so a request that arrives after the user
      // has moved on does nothing.
      if (id === app.shownDocument?.id) refunds.open();
    }),
    closeRefund: withText(id => refunds.close(id)),
    refundKind: withTexts((id, kind) => {
      if (kind === "refund" || kind === "exchange") of(id).setKind(kind);
    }),
    refundEverything: withText(id => of(id).everything()),
    refundTyping: (id, field, isUnreadable, isNew) => {
      if (typeof id !== "string" || typeof field !== "string") return;
      // `isUnreadable` must be a boolean or the request is dropped, but a missing `isNew` simply
      // counts as false.
      if (typeof isUnreadable === "boolean") of(id).typing(field, isUnreadable, isNew === true);
    },
    refundLine: (id, lineItemID, field, text) => {
      if (typeof id !== "string" || typeof lineItemID !== "string" || typeof text !== "string") return;
      if (isOneOf(UNIT_FIELDS, field)) of(id).setUnits(lineItemID, field, text);
    },
    refundCharges: withTexts((id, text) => of(id).setCharges(text)),
    refundShare: (id, paymentID, text) => {
      // TypeScript carries these checks over through the constant, so the three values count as
      // strings in the call below.
      const isShare = typeof id === "string" && typeof paymentID === "string" && typeof text === "string";
      if (isShare) of(id).setShare(paymentID, text);
    },
    refundResetShares: withText(id => of(id).resetShares()),
    refundQuote: withTexts((id, number) => of(id).setQuote(number)),
    refundReason: withTexts((id, text) => of(id).setReason(text)),
    planRefundAgain: withText(id => of(id).planAgain()),
    startRefund: withText(id => refunds.start(id)),
    checkRefund: withText(id => refunds.check(id)),
    beginHandBack: withTexts((id, paymentID) => refunds.changeCash(id, paymentID, "begin")),
    abandonHandBack: withTexts((id, paymentID) => refunds.changeCash(id, paymentID, "abandon")),
    confirmRefund: withTexts((id, paymentID) => refunds.changeCash(id, paymentID, "confirm")),
    closeRefundReview: (id, answers) => {
      // The answers are passed on as they came, because `readCloseAnswers` takes them untyped.
      if (typeof id === "string") refunds.closeReview(id, readCloseAnswers(answers));
    },
  };
}
