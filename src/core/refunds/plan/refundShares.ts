import { lesser } from "../../quotePackage/deductible";
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { RefundTender } from "../record/refundTender";
import type { RefundPlan, RefundPlanTender } from "./refundPlan";

/** Order in which payments are refunded: cards first. */
const ORDER = ["card", "gift_card", "cash", "external", "unknown"] as const;

/** Splits the amount across the payments. Ignores any part of it that exceeds what can be refunded. */
export function shared(tenders: readonly Omit<RefundPlanTender, "share">[], amount: Decimal): RefundPlanTender[] {
  let left = amount;
  const shares = new Map<string, Decimal>();
  for (const { paymentID, refundable } of tenders.toSorted((one, other) => placeOf(one) - placeOf(other))) {
    const share = lesser(left, refundable);
    shares.set(paymentID, share);
    left = left.minus(share);
  }
  return tenders.map(tender => ({ ...tender, share: shares.get(tender.paymentID) ?? Decimal.zero }));
}

/** Explains why the refund can't be split across the payments as in `shares`. Null if it can. */
export function sharesProblem(plan: RefundPlan, shares: ReadonlyMap<string, Decimal>): string | null {
  const price = (amount: Decimal) => Format.price(amount, plan.currency);
  const most = Decimal.sum(plan.tenders.map(({ refundable }) => refundable));
  if (plan.refund.gt(most)) {
    return `This comes to ${price(plan.refund)}, and only ${price(most)} of what was paid can still go back.`;
  }
  for (const [paymentID, share] of shares) {
    const tender = plan.tenders.find(each => each.paymentID === paymentID);
    if (!tender) return "Split the refund only across this sale's payments.";
    if (share.isNegative() || share.gt(tender.refundable)) {
      return `At most ${price(tender.refundable)} can go back to the ${RefundTender.kindText(tender.kind)} payment.`;
    }
  }
  const total = Decimal.sum(shares.values());
  return total.eq(plan.refund)
    ? null
    : `The payments' shares add up to ${price(total)}, not the ${price(plan.refund)} to refund.`;
}

function placeOf({ kind }: Pick<RefundPlanTender, "kind">): number {
  return ORDER.indexOf(kind);
}
