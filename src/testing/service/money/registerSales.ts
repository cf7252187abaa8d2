/*
 * Models sales on Register as immutable values and derives their state and charge from them. A
 * sale starts without payment or record, then gains a receipt and finally the numbers of its Books
 * documents, and the state is read from which of these are present. `pastSales` builds finished
 * sales of the same shape from documents that Books already holds.
 */
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import type { Decimal } from "../../../core/values/decimal";
import type { JSONObject } from "../../../core/values/json";
import { nth } from "../company/companyContacts";
import type { Documents } from "../zoho/zohoDocuments";

const SALESPEOPLE = [null, "Dana Whitfield", "Lee Nakamura"];

export interface RegisterSale {
  readonly id: string;
  /** Higher for newer sales. */
  readonly place: number;
  readonly quote: JSONObject;
  /** Amount paid in advance, which is subtracted from the total. */
  readonly applied: Decimal;
  /** Name of a colleague, or null for the signed-in user. */
  readonly owner: string | null;
  /**
   * Null until the customer has paid.
   */
  readonly payment: RegisterReceipt | null;
  readonly isCancelled: boolean;
  /** Null until the sale is recorded in Books. */
  readonly recorded: RecordedSale | null;
  readonly createdAt: string;
  readonly updatedAt: string;
}

interface RegisterReceipt {
  readonly amount: Decimal;
  readonly tender: "card" | "cash";
  readonly receipt: string;
  readonly date: string;
}

export interface RecordedSale {
  readonly salesOrderNumber: unknown;
  readonly invoiceNumber: unknown;
  readonly deal: "done" | "not_linked";
}

export function registerSale(
  place: number,
  quote: JSONObject,
  applied: Decimal,
  createdAt: string,
  changes: Partial<RegisterSale> = {},
): RegisterSale {
  const begun = { owner: null, payment: null, isCancelled: false, recorded: null } as const;
  // `changes` comes last, so it can replace any default, including the ID and `updatedAt`.
  return { id: `checkout-${place}`, place, quote, applied, ...begun, createdAt, updatedAt: createdAt, ...changes };
}

export function saleState({ isCancelled, recorded, payment }: RegisterSale) {
  // The order decides: a cancelled sale stays "cancelled" even if it has a payment, and a recorded
  // one is "completed". A payment without a record means that Books is still to follow.
  if (isCancelled) return "cancelled";
  if (recorded) return "completed";
  return payment ? "recording" : "awaiting_payment";
}

export function isOpen(sale: RegisterSale): boolean {
  return !sale.isCancelled && !sale.recorded;
}

export function chargeOf({ quote, applied }: RegisterSale): Decimal {
  // A total of 425 with 150 paid in advance leaves 275 to charge.
  return fieldAmount(quote.total).minus(applied);
}

export function registerReceipt(sale: RegisterSale, tender: "card" | "cash", date: string): RegisterReceipt {
  return { amount: chargeOf(sale), tender, receipt: `R${sale.place}`, date };
}

/** Quotes that were paid in full at once, as past sales on Register, newest first. */
export function pastSales(documents: Documents): readonly RegisterSale[] {
  // Keyed by quote and by order, so each quote finds its order and then its invoice without
  // searching the lists. If two orders share a quote, the later one in the list wins.
  const orders = new Map(documents.all("salesOrders").map(order => [order.estimate_id, order]));
  const invoices = new Map(documents.all("invoices").map(invoice => [invoice.salesorder_id, invoice]));
  const sold = documents.all("quotes").flatMap(quote => {
    const order = orders.get(quote.estimate_id);
    const invoice = invoices.get(order?.salesorder_id);
    // Requiring the order as well keeps out an invoice without a sales order, which a quote
    // without an order would otherwise match through an undefined key.
    return order && invoice?.status === "paid" ? [{ quote, order, invoice }] : [];
  });
  return sold.map(({ quote, order, invoice }, age) => {
    // Counts down so that newer sales get higher places: of five sales, the first gets 5 and the
    // last 1. This relies on the quotes being listed newest first.
    const place = sold.length - age;
    const sale = registerSale(place, quote, fieldAmount(0), `${invoice.date}T15:00:00.000Z`);
    return {
      ...sale,
      owner: nth(SALESPEOPLE, place),
      payment: registerReceipt(sale, "card", String(invoice.date)),
      recorded: {
        salesOrderNumber: order.salesorder_number,
        invoiceNumber: invoice.invoice_number,
        deal: "not_linked",
      },
    };
  });
}
