import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { RefundIntents } from "../../core/refunds/refundView";

export function refundIntents(_app: AppModel): IntentTable<RefundIntents> {
  const nothing = () => {};
  return {
    openRefund: nothing,
    closeRefund: nothing,
    refundKind: nothing,
    refundEverything: nothing,
    refundTyping: nothing,
    refundLine: nothing,
    refundCharges: nothing,
    refundShare: nothing,
    refundResetShares: nothing,
    refundQuote: nothing,
    refundReason: nothing,
    planRefundAgain: nothing,
    startRefund: nothing,
    checkRefund: nothing,
    beginHandBack: nothing,
    abandonHandBack: nothing,
    confirmRefund: nothing,
    closeRefundReview: nothing,
  };
}
