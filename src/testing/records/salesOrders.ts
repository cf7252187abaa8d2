import { salesOrderView } from "../../core/salesOrders/readSalesOrderView";
import type { SalesOrderView } from "../../core/salesOrders/salesOrderView";
import type { JSONObject } from "../../core/values/json";

const HOME = {
  ...{ attention: "Ann", address: "482 Maple Street", street2: "Suite 4" },
  ...{ city: "Columbus", state: "OH", zip: "43215", country: "USA" },
};

/** Passed check of a quote, in the service's format. */
export function checkAnswer(id: string, changes: JSONObject = {}): JSONObject {
  return { id, level: "pass", title: `About ${id}`, summary: "Found.", detail: [], ...changes };
}

/** Ann Smith's paid quote over $189, ready for its sales order, in the service's format. */
export function salesOrderAnswer(changes: JSONObject = {}, checks: readonly JSONObject[] = []): JSONObject {
  return {
    ...{ organizationId: "7", estimateId: "501", estimateNumber: "QT-501", customerName: "Ann Smith", state: "ready" },
    result: { checks, fingerprint: "f1", checkedAt: Date.UTC(2026, 0, 5, 15) },
    choices: { deliveryMethod: "Pickup", shipmentDate: "2026-02-01", shippingCharge: null, taxId: "2102" },
    customer: {
      ...{ name: "Ann Smith", email: "ann@mail.example", phone: "(614) 555-0100" },
      ...{ billing: HOME, shipping: { ...HOME, street2: "" }, version: "v1" },
    },
    quote: { total: 189, currency: "USD", shipping: 25, lines: 1 },
    deliveryMethods: ["Pickup", "Own truck"],
    taxes: [{ id: "2102", name: "Ohio Sales Tax", percentage: 7.5 }],
    ...changes,
  };
}

export function salesOrderOf(changes: JSONObject = {}, checks: readonly JSONObject[] = []): SalesOrderView {
  return salesOrderView(salesOrderAnswer(changes, checks));
}
