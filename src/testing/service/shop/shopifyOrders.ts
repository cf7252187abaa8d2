/*
 * Answers the route for online orders with pages of up to 25. `ShopifyOrders` builds its rows
 * once, from at most 60 invoices, and `read` only cuts pages out of them. The ID of the last order
 * on a page serves as the cursor for the next.
 */
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { SHOP_ROUTES } from "../../../core/shop/shopRoutes";
import { Format } from "../../../core/values/format";
import type { JSONObject } from "../../../core/values/json";
import { nth } from "../company/companyContacts";
import type { Answer, RouteRequest, Routes } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";

export const SHOPIFY_ORDERS = `GET ${SHOP_ROUTES.shopifyOrders}`;

const PAGE = 25;
const ORDERS = 60;
const HOUR = 3_600_000;
const STATES = ["waiting", "recorded", "recorded", "review", "recorded", "manual", "recorded"];

export const shopifyOrderRoutes: Routes = { [SHOPIFY_ORDERS]: { scope: "payments", answer: read } };

/** Orders of the online store, newest first. They are made up from the latest invoices. */
export class ShopifyOrders {
  /** Rows in the service's format. */
  all: readonly JSONObject[];

  constructor(zoho: ZohoRecords) {
    const invoices = zoho.of(Documents).all("invoices").slice(0, ORDERS);
    // The numbers fall with age: 60 invoices give 3060 for the newest order down to 3001 for the
    // oldest.
    this.all = invoices.map((invoice, age) => orderRow(invoice, 3_000 + invoices.length - age, age));
  }
}

/** `after` is the ID of the last order on the previous page. */
function read({ zoho, query }: RouteRequest): Answer {
  const { all } = zoho.of(ShopifyOrders);
  // Without `after`, or with an ID that isn't there, `findIndex` gives -1 and the first page is
  // returned.
  const first = all.findIndex(({ id }) => id === query.after) + 1;
  const orders = all.slice(first, first + PAGE);
  // 60 orders make pages of 25, 25 and 10. The last starts at 50, and as 75 is past the end,
  // `next` is null.
  const next = first + PAGE < all.length ? orders.at(-1)?.id : null;
  return { organizationId: query.organizationId, orders, next };
}

function orderRow(invoice: JSONObject, number: number, age: number): JSONObject {
  // The newest order is 2 hours old and each further one 20 hours older, so age 3 gives 62 hours.
  const createdAt = new Date(Date.now() - (2 + age * 20) * HOUR).toISOString();
  const total = Format.amountText(fieldAmount(invoice.total).rounded(2));
  const state = nth(STATES, age);
  const note = state === "review" ? "The payment is larger than the invoice. Check both in Zoho Books." : null;
  // A waiting order isn't tied to Zoho yet, so it shows no customer, sales order or invoice,
  // though it is made from one.
  const isLinked = state !== "waiting";
  // Order and payment share the number: 3060 gives the IDs 61000003060 and 71000003060. The five
  // newest orders are unfulfilled.
  return {
    id: `6100000${number}`,
    name: `#${number}`,
    createdAt,
    currency: invoice.currency_code,
    ...{ total, refunded: "0" },
    financialStatus: "PAID",
    fulfillmentStatus: age < 5 ? "UNFULFILLED" : "FULFILLED",
    cancelled: false,
    customer: isLinked ? { id: invoice.customer_id, name: invoice.customer_name } : null,
    salesOrder:
      isLinked && invoice.salesorder_id ? { id: invoice.salesorder_id, number: invoice.reference_number } : null,
    invoice: isLinked ? { id: invoice.invoice_id, number: invoice.invoice_number } : null,
    payments: [
      { id: `7100000${number}`, gateway: "shopify_payments", amount: total, processedAt: createdAt, state, note },
    ],
    refunds: [],
  };
}
