/*
 * Turns a refund into simulated Books documents: a sales return, a credit note and, for an
 * exchange, a sales order and an invoice for the new quote. The customer comes from the refunded
 * invoice, and each document is added only if the refund calls for it. If the customer still owes
 * something for the exchange, the new invoice keeps that balance. `recordDifference` later finds
 * it by the invoice number in the refund, clears the balance and adds the payment.
 */
import { DocumentKind } from "../../../core/documents/documentKind";
import { needsCreditNote } from "../../../core/refunds/card/refundProgress";
import type { RefundNumbers } from "../../../core/refunds/plan/saleRefund";
import type { Refund } from "../../../core/refunds/record/refund";
import type { Decimal } from "../../../core/values/decimal";
import type { JSONObject } from "../../../core/values/json";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents, zohoDocument } from "../zoho/zohoDocuments";

/**
 * Records a refund's documents in Books and returns their numbers, empty for documents that aren't needed. The rest
 * owed for an exchange is collected later.
 */
export function recordRefund(zoho: ZohoRecords, refund: Refund, owed: Decimal): RefundNumbers {
  const { invoiceID, credit, amount, lines, exchangeQuoteID } = refund;
  const documents = zoho.of(Documents);
  const { customer_id, customer_name, currency_code, salesorder_id, salesorder_number } =
    documents.find("invoices", invoiceID) ?? {};
  // The first ten characters of the ISO string are the day in UTC, such as 2026-01-05, which can
  // differ from the local day.
  const about = { customer_id, customer_name, currency_code, date: new Date().toISOString().slice(0, 10) };
  const add = (kind: DocumentKind, fields: JSONObject): string => {
    // `fields` comes last, so a caller can override both the generated values and the shared
    // customer fields.
    const document = zohoDocument(kind, "", { ...documents.next(kind), ...about, ...fields });
    documents.add(kind, document);
    return String(document[DocumentKind.numberKey(kind)]);
  };
  // Lines with nothing returned are dropped. Quantities of 2 and 0 give one line with quantity 2,
  // and if no line is left, no sales return is added below.
  const returned = lines
    .filter(line => !line.returned.isZero())
    .map(({ lineItemID, name, returned: quantity }) => ({ line_item_id: lineItemID, name, quantity }));
  // A plain refund has no exchange quote. All exchange documents below depend on the quote being
  // found, not just on its ID being set.
  const quote = documents.find("quotes", exchangeQuoteID ?? undefined);
  const { line_items, sub_total, tax_total, total, estimate_number } = quote ?? {};
  const sold = { line_items, sub_total, tax_total, total, reference_number: estimate_number };
  if (quote) {
    documents.change("quotes", String(exchangeQuoteID), { status: "invoiced" });
    add("salesOrders", { ...sold, status: "invoiced" });
  }
  const credited = {
    total: credit,
    total_refunded_amount: amount,
    balance: 0,
    status: "closed",
    invoice_id: invoiceID,
  };
  // Properties are evaluated in the order written, so the return is added before the credit note,
  // and the exchange invoice last. An empty string stands for a document that wasn't added.
  return {
    salesReturn:
      returned.length > 0 ? add("salesReturns", { salesorder_id, salesorder_number, line_items: returned }) : "",
    creditNote: needsCreditNote(refund) ? add("creditNotes", credited) : "",
    exchangeInvoice: quote
      ? add(
          "invoices",
          owed.isZero() ? { ...sold, balance: 0, status: "paid" } : { ...sold, balance: owed, status: "sent" },
        )
      : "",
    checkout: `exchange-${refund.id}`,
  };
}

/** Records that the customer has paid the rest of an exchange at Register. */
export function recordDifference(zoho: ZohoRecords, { exchangeInvoiceNumber }: Refund, amount: Decimal): void {
  const documents = zoho.of(Documents);
  const invoice = documents.all("invoices").find(({ invoice_number }) => invoice_number === exchangeInvoiceNumber);
  const { invoice_id, customer_id, customer_name } = invoice ?? {};
  documents.change("invoices", String(invoice_id), { balance: 0, status: "paid" });
  const payment = { ...documents.next("paymentsReceived"), customer_id, customer_name, amount };
  documents.add("paymentsReceived", zohoDocument("paymentsReceived", "", payment));
}
