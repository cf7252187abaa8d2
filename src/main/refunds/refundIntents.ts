import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { readCloseAnswers } from "../../core/refunds/closeAnswers";
import { UNIT_FIELDS } from "../../core/refunds/refundUnits";
import type { RefundIntents } from "../../core/refunds/refundView";
import { isOneOf } from "../../core/values/equal";
import { withText, withTexts } from "../bridge/arguments";

export function refundIntents(app: AppModel): IntentTable<RefundIntents> {
  const { refunds } = app;
  const { editing } = refunds;
  return {
    openRefund: withText(id => {
      if (id === app.shownDocument?.id) refunds.open();
    }),
    closeRefund: () => refunds.close(),
    refundKind: withText(kind => {
      if (kind === "refund" || kind === "exchange") editing.setKind(kind);
    }),
    refundEverything: () => editing.everything(),
    refundTyping: (field, isUnreadable) => {
      if (typeof field === "string" && typeof isUnreadable === "boolean") editing.typing(field, isUnreadable);
    },
    refundLine: (id, field, text) => {
      const isAmount = typeof id === "string" && isOneOf(UNIT_FIELDS, field) && typeof text === "string";
      if (isAmount) editing.setUnits(id, field, text);
    },
    refundCharges: withText(text => editing.setCharges(text)),
    refundShare: withTexts((paymentID, text) => editing.setShare(paymentID, text)),
    refundResetShares: () => editing.resetShares(),
    refundQuote: withText(number => editing.setQuote(number)),
    refundReason: withText(text => editing.setReason(text)),
    planRefundAgain: () => editing.planAgain(),
    startRefund: () => refunds.starts.start(),
    checkRefund: withText(id => refunds.check(id)),
    beginHandBack: withTexts((id, paymentID) => refunds.changeCash(id, paymentID, "begin")),
    abandonHandBack: withTexts((id, paymentID) => refunds.changeCash(id, paymentID, "abandon")),
    confirmRefund: withTexts((id, paymentID) => refunds.changeCash(id, paymentID, "confirm")),
    closeRefundReview: (id, answers) => {
      if (typeof id === "string") refunds.closeReview(id, readCloseAnswers(answers));
    },
  };
}
