/*
 * Supplies a register checkout both as the service's raw answer and as the object that the app's
 * registerCheckout makes of it.
 */
import { type RegisterCheckout, registerCheckout } from "../../core/checkout/registerCheckout";
import type { JSONObject } from "../../core/values/json";

/** Quote over $189 that waits for payment on Square Register, in the service's format. */
export function checkoutAnswer(changes: JSONObject = {}): JSONObject {
  // `changes` is applied last and member by member, so a test that changes `total` must also
  // change `charge` if the two should agree.
  return {
    ...{ id: "c1", kind: "quote", quoteId: "501", number: "QT-501", customerName: "Ann Smith", currency: "USD" },
    ...{ total: 189, charge: 189, state: "awaiting_payment", registerInvoice: "QX-7", mine: true },
    ...{ createdAt: "2026-01-05T15:00:00.000Z", updatedAt: "2026-01-05T15:00:00.000Z" },
    ...{ canCheck: true, canCancel: true },
    ...changes,
  };
}

export function checkoutOf(changes: JSONObject = {}): RegisterCheckout {
  return registerCheckout(checkoutAnswer(changes));
}
