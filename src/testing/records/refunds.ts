import { RefundDraft } from "../../core/refunds/form/refundDraft";
import { type RefundPlan, refundPlan } from "../../core/refunds/plan/refundPlan";
import { type Refund, refund } from "../../core/refunds/record/refund";
import type { RefundSent } from "../../core/refunds/start/refundWrite";
import { Decimal } from "../../core/values/decimal";
import type { JSONObject } from "../../core/values/json";

const LINE = { lineItemId: "601", name: "Base cabinet", quantity: 1, uncollected: 0, returned: 1, received: 1 };

/** Refund for one of two cabinets, with $50.00 in cash, in the service's format. */
export function refundAnswer(changes: JSONObject = {}): JSONObject {
  return {
    ...{ id: "r1", kind: "refund", mode: "paid_return", invoiceId: "501", number: "INV-501", currency: "USD" },
    ...{ customerName: "Ann Smith", amount: 50, credit: 50, state: "awaiting_handoff", ownerName: "Sam", mine: true },
    ...{ tenders: [cash()], lines: [LINE] },
    ...{ createdAt: "2026-01-05T15:00:00.000Z", updatedAt: "2026-01-05T15:00:00.000Z" },
    ...changes,
  };
}

export function refundOf(changes: JSONObject = {}): Refund {
  return refund(refundAnswer(changes));
}

/** Cash part of a refund: $50.00 that nobody has begun to hand back. */
export function cash(changes: JSONObject = {}): JSONObject {
  return { paymentId: "p1", kind: "cash", amount: 50, status: "", handoff: true, handback: null, ...changes };
}

/** Attempt of the signed-in user to hand back the cash. */
export function claim(operationKey: string, changes: JSONObject = {}): JSONObject {
  return { state: "claimed", operationKey, byName: "Sam", device: "FRONT-DESK", mine: true, ...changes };
}

/** Plan to refund $50.00 for one of two cabinets, all to the card. */
export function planAnswer(changes: JSONObject = {}): JSONObject {
  return {
    ...{ mode: "paid_return", number: "INV-501", currency: "USD", credit: 50, refund: 50 },
    lines: [{ lineItemId: "601", name: "Base cabinet", quantity: 2, amount: 100, handedOver: 1 }],
    tenders: [
      { paymentId: "p1", kind: "cash", refundable: 100, share: 0 },
      { paymentId: "p2", kind: "card", refundable: 100, share: changes.refund ?? 50 },
    ],
    ...changes,
  };
}

export function planOf(changes: JSONObject = {}): RefundPlan {
  return refundPlan(planAnswer(changes));
}

/** Refund form in which one cabinet is returned. */
export function draftOf(changes: Partial<RefundDraft> = {}): RefundDraft {
  const one = RefundDraft.withUnits(RefundDraft.make("501", "r1"), null, "601", "returned", Decimal.one);
  return { ...one, reason: "Damaged", ...changes };
}

type Refused = Extract<RefundSent, { kind: "refused" }>;

/** Outcome of a request that the service refused. */
export function refusedWith(code: string, changes: Partial<Refused> = {}): Refused {
  return {
    kind: "refused",
    code,
    message: `No: ${code}.`,
    refund: null,
    answer: null,
    ...changes,
  };
}
