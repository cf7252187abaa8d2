import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { lesser } from "../../../core/quotePackage/deductible";
import { Decimal } from "../../../core/values/decimal";
import type { JSONObject } from "../../../core/values/json";
import { paymentStatus } from "../records/payments";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents, zohoDocument } from "../zoho/zohoDocuments";

const CENTS = Decimal.hundred;

/**
 * Writes a Square sale's payment into Books: on the invoice, or ahead on a retainer invoice of the quote. Gives what takes it
 * out again.
 */
export function recordClaim(
  zoho: ZohoRecords,
  cents: number,
  target: { readonly kind: "invoice" | "quote"; readonly id: string },
): () => void {
  const documents = zoho.of(Documents);
  const amount = Decimal.of(cents).dividedBy(CENTS);
  const document = documents.find(target.kind === "invoice" ? "invoices" : "quotes", target.id);
  if (!document) throw new Error(`Books has no ${target.kind} ${target.id}.`);
  return target.kind === "invoice"
    ? payInvoice(documents, document, amount)
    : payAhead(documents, document, amount, "Credit Card");
}

function payInvoice(documents: Documents, invoice: JSONObject, amount: Decimal): () => void {
  const { invoice_id, invoice_number, date, total, balance } = invoice;
  const applied = lesser(amount, fieldAmount(balance));
  const left = fieldAmount(balance).minus(applied);
  const application = { invoice_id, invoice_number, date, invoice_amount: total, amount_applied: applied };
  const remove = addPayment(documents, invoice, {
    amount,
    unused_amount: amount.minus(applied),
    invoices: [application],
  });
  const owe = (owed: Decimal) =>
    documents.change("invoices", String(invoice_id), { balance: owed, status: paymentStatus(invoice, owed) });
  owe(left);
  return () => {
    remove();
    owe(fieldAmount(documents.find("invoices", String(invoice_id))?.balance).plus(applied));
  };
}

/** A deposit that no link has brought in. What it is for is said by its quote's number. */
export function payAhead(documents: Documents, quote: JSONObject, amount: Decimal, payment_mode: string): () => void {
  const next = documents.next("retainerInvoices");
  const retainer = {
    ...next,
    ...customerOf(quote),
    ...{ status: "paid", project_or_estimate_name: quote.estimate_number, total: amount, balance: 0 },
  };
  documents.add("retainerInvoices", zohoDocument("retainerInvoices", String(next.retainerinvoice_id), retainer));
  const { retainerinvoice_id } = next;
  const remove = addPayment(documents, quote, { retainerinvoice_id, payment_mode, amount, unused_amount: amount });
  return () => {
    remove();
    documents.change("retainerInvoices", String(retainerinvoice_id), { balance: amount, status: "void" });
  };
}

function addPayment(documents: Documents, document: JSONObject, payment: JSONObject): () => void {
  const next = documents.next("paymentsReceived");
  const whole = { ...next, ...customerOf(document), payment_mode: "Credit Card", ...payment };
  documents.add("paymentsReceived", zohoDocument("paymentsReceived", String(next.payment_id), whole));
  return () =>
    documents.set(
      "paymentsReceived",
      documents.all("paymentsReceived").filter(({ payment_id }) => payment_id !== next.payment_id),
    );
}

function customerOf({ customer_id, customer_name, currency_code }: JSONObject): JSONObject {
  return { customer_id, customer_name, currency_code };
}
