import { Decimal } from "../../values/decimal";
import { sameIgnoringCase, trim } from "../../values/text";
import { RefundDraft } from "../form/refundDraft";
import type { Refund } from "../record/refund";
import { RefundUnits } from "../record/refundUnits";
import type { RefundPlan } from "./refundPlan";

/** Why a plan can't be the answer to the draft of this invoice. */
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

/**
 * The service answers a Start under an ID that it knows with the refund that it made for that ID. This tells whether that is
 * what is chosen now.
 */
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

/** A payment to which nothing goes back may be missing. */
export function areSameShares(one: ReadonlyMap<string, Decimal>, other: ReadonlyMap<string, Decimal>): boolean {
  const ids = [...new Set([...one.keys(), ...other.keys()])];
  return ids.every(id => (one.get(id) ?? Decimal.zero).eq(other.get(id) ?? Decimal.zero));
}

function isSameNumber(one: string, other: string): boolean {
  return sameIgnoringCase(trim(one), trim(other));
}
