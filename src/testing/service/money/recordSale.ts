/*
 * Writes a Register sale to Books as a sales order, an invoice and a payment, then marks the quote
 * as invoiced and its deal as won. The order of these steps matters, because the invoice needs the
 * sales order's ID and number, and the payment needs those of the invoice. The result carries both
 * numbers back to the sale.
 */
import type { JSONObject } from "../../../core/values/json";
import { Deals } from "../records/quoteDeals";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents, zohoDocument } from "../zoho/zohoDocuments";
import type { RecordedSale, RegisterSale } from "./registerSales";

const WON = "Closed won";

export function recordSale(zoho: ZohoRecords, { quote, payment }: RegisterSale): RecordedSale {
  const { estimate_id, estimate_number, customer_id, customer_name, currency_code, total } = quote;
  const date = payment?.date;
  const about = { customer_id, customer_name, currency_code, date };
  const { line_items, sub_total, tax_total } = quote;
  const sold = { ...about, line_items, sub_total, tax_total, total };
  const order = add(zoho, "salesOrders", {
    ...sold,
    ...{ status: "invoiced", estimate_id, reference_number: estimate_number, created_time: new Date().toISOString() },
  });
  // These link the invoice to its order. `pastSales` in registerSales.ts follows the same
  // `salesorder_id` to pair them again.
  const { salesorder_id, salesorder_number } = order;
  const invoice = add(zoho, "invoices", {
    ...sold,
    ...{ status: "paid", balance: 0, salesorder_id, reference_number: salesorder_number },
  });
  const { invoice_id, invoice_number } = invoice;
  add(zoho, "paymentsReceived", {
    ...about,
    ...{ payment_mode: payment?.tender === "cash" ? "Cash" : "Credit Card", amount: payment?.amount, unused_amount: 0 },
    invoices: [{ invoice_id, invoice_number, date, invoice_amount: total, amount_applied: payment?.amount }],
  });
  zoho.of(Documents).change("quotes", String(estimate_id), { status: "invoiced" });
  const deal = win(zoho.of(Deals), quote.zcrm_potential_id) ? "done" : "not_linked";
  return { salesOrderNumber: salesorder_number, invoiceNumber: invoice_number, deal };
}

/**
 * Returns the stored document, not just its ID, because the next document copies the generated ID
 * and number from it.
 */
function add(zoho: ZohoRecords, kind: "salesOrders" | "invoices" | "paymentsReceived", fields: JSONObject): JSONObject {
  const documents = zoho.of(Documents);
  const document = zohoDocument(kind, "", { ...documents.next(kind), ...fields });
  documents.add(kind, document);
  return document;
}

function win(deals: Deals, id: unknown): boolean {
  // The map below gives no sign of whether a deal matched, so this is checked separately. Without
  // a match the deals keep their stages and the sale reports "not_linked".
  const isLinked = deals.all.some(deal => deal.id === id);
  deals.all = deals.all.map(deal => (deal.id === id ? { ...deal, stage: WON } : deal));
  return isLinked;
}
