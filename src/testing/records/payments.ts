import { type PaymentEditView, paymentEditView } from "../../core/records/payments/paymentView";
import { type JSONObject, parseJSON, stringifyJSON } from "../../core/values/json";

/** Payment of $300 in the service's format: $200 for INV-1, $50 for INV-2 and $50 unused. */
export function paymentAnswer(changes: JSONObject = {}): JSONObject {
  return {
    ...{ kind: "payment", id: "901", number: "PAY-901", date: "2026-01-05", currency: "USD", editable: true },
    ...{ customerId: "201", customerName: "Ann Smith", mode: "Check", reference: "1042", notes: "", version: "v1" },
    ...{ amount: 300, unusedAmount: 50 },
    applications: [
      { invoiceId: "1", invoiceNumber: "INV-1", applied: 200 },
      { invoiceId: "2", invoiceNumber: "INV-2", applied: 50 },
    ],
    ...changes,
  };
}

export function paymentOf(changes: JSONObject = {}): PaymentEditView {
  const payment = paymentEditView(parseJSON(stringifyJSON(paymentAnswer(changes))));
  if (!payment) throw new Error("The payment can't be read.");
  return payment;
}
