import { Decimal } from "../../values/decimal";
import { sameIgnoringCase, trim } from "../../values/text";
import { RefundDraft } from "../form/refundDraft";
import type { Refund } from "../record/refund";
import { RefundUnits } from "../record/refundUnits";
import type { RefundPlan } from "./refundPlan";

/** Error if the plan is for another invoice, quote or kind of refund than the user has chosen. Null if it matches. */
export function planProblem(plan: RefundPlan, draft: RefundDraft, invoiceNumber: string): string | null {
  if (!isSameNumber(plan.number, invoiceNumber)) {
    return "The Plandrel answered with another invoice's refund plan. Try again.";
  }
  const { kind, quote } = draft;
  const { mode, exchange } = plan;
  const isAsked =
    kind === "exchange"
      ? mode === "exchange" && isSameNumber(exchange?.quoteNumber ?? "", quote?.number ?? "")
      : (mode === "paid_return" || mode === "before_pickup") && !exchange;
  return isAsked ? null : "The Plandrel's refund plan doesn't match what is chosen on this screen. Try again.";
}

/** True if the refund matches what the user has chosen now. The service may have made it for an earlier choice. */
export function isRefundOf(refund: Refund, draft: RefundDraft, plan: RefundPlan): boolean {
  const { kind, amount, credit, exchangeQuoteID } = refund;
  return (
    kind === draft.kind &&
    amount.eq(plan.refund) &&
    credit.eq(plan.credit) &&
    (kind === "refund" || exchangeQuoteID === (draft.quote?.id ?? null)) &&
    hasSameLines(refund, draft) &&
    hasSameShares(refund, RefundDraft.sharesOf(draft, plan))
  );
}

function hasSameLines({ lines }: Refund, draft: RefundDraft): boolean {
  const chosen = RefundDraft.chosenLines(draft);
  const ids = new Set(lines.map(({ lineItemID }) => lineItemID));
  if (ids.size !== lines.length || ids.size !== chosen.size) return false;
  return lines.every(line => RefundUnits.areSame(line, chosen.get(line.lineItemID) ?? RefundUnits.none));
}

function hasSameShares({ tenders }: Refund, shares: ReadonlyMap<string, Decimal>): boolean {
  return areSameShares(new Map(tenders.map(({ paymentID, amount }) => [paymentID, amount])), shares);
}

/** True if two splits of a refund across the payments are equal. A missing payment counts as 0. */
export function areSameShares(one: ReadonlyMap<string, Decimal>, other: ReadonlyMap<string, Decimal>): boolean {
  const ids = [...new Set([...one.keys(), ...other.keys()])];
  return ids.every(id => (one.get(id) ?? Decimal.zero).eq(other.get(id) ?? Decimal.zero));
}

function isSameNumber(one: string, other: string): boolean {
  return sameIgnoringCase(trim(one), trim(other));
}
