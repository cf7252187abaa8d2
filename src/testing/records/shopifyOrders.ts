import type { JSONObject } from "../../core/values/json";

/** Paid order over $189, in the service's format. */
export function shopifyAnswer(changes: JSONObject = {}): JSONObject {
  return {
    ...{ id: "6001", name: "#2003", createdAt: "2026-01-05T15:00:00.000Z", currency: "USD" },
    ...{ total: "189.00", refunded: "0", cancelled: false, financialStatus: "PAID", fulfillmentStatus: "FULFILLED" },
    ...{ payments: [shopifyPaymentAnswer()], refunds: [] },
    ...changes,
  };
}

export function shopifyPaymentAnswer(changes: JSONObject = {}): JSONObject {
  return { id: "7001", gateway: "shopify_payments", amount: "189.00", state: "recorded", ...changes };
}
