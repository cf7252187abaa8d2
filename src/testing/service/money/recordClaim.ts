/*
 * Moves money between simulated Books documents: a payment lowers an invoice's balance or becomes
 * a paid deposit for a quote, and it can be undone later. Claims and deposits both end in
 * `addPayment`, which stores the payment and returns its ID. `takeBack` needs that ID and reads
 * from the stored payment which balances to restore, so the links written while paying are what
 * make undoing possible. The state all of them share is the `Documents` object of the given
 * `ZohoRecords`.
 */
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { lesser } from "../../../core/quotePackage/deductible";
import { Decimal } from "../../../core/values/decimal";
import { type JSONObject, objectArray } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { paymentStatus } from "../records/payments";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents, zohoDocument } from "../zoho/zohoDocuments";
import { SquareLinks } from "./squareLinks";

const CENTS = Decimal.hundred;

/** Records a Square sale's payment in Books, on the invoice or as a deposit for the quote. Returns the payment's ID. */
export function recordClaim(
  zoho: ZohoRecords,
  cents: number,
  target: { readonly kind: "invoice" | "quote"; readonly id: string },
): string {
  const documents = zoho.of(Documents);
  // Books amounts are in whole currency units, so 10625 cents becomes 106.25 here.
  const amount = Decimal.of(cents).dividedBy(CENTS);
  const document = documents.find(target.kind === "invoice" ? "invoices" : "quotes", target.id);
  if (!document) throw new Error(`Books has no ${target.kind} ${target.id}.`);
  return target.kind === "invoice"
    ? payInvoice(documents, document, amount)
    : payAhead(documents, document, amount, "Credit Card");
}

/** Removes a recorded payment from Books. Returns false without a change if a payment link has already used part of it. */
export function takeBack(zoho: ZohoRecords, paymentID: string): boolean {
  const documents = zoho.of(Documents);
  // The payment holds what is needed to reverse it: the deposit it belongs to, if any, and each
  // invoice it was applied to with the applied amount.
  const { retainerinvoice_id, amount, invoices } = documents.find("paymentsReceived", paymentID) ?? {};
  const depositID = fieldText(retainerinvoice_id);
  const deposit = documents.find("retainerInvoices", depositID);
  // This check comes before the first change, so a refusal leaves Books as it was. With a deposit
  // of 100 of which 60 is unspent, 60 is less than 100 and the payment stays.
  if (deposit && zoho.of(SquareLinks).unspent(deposit).lt(fieldAmount(amount))) return false;
  if (deposit) documents.change("retainerInvoices", depositID, { balance: amount, status: "void" });
  // Only the applied part goes back on an invoice. If a payment of 100 settled a balance of 80,
  // the balance returns from 0 to 80, and the unused 20 disappears with the payment.
  for (const { invoice_id, amount_applied } of objectArray(invoices) ?? []) {
    const invoice = documents.find("invoices", fieldText(invoice_id)) ?? {};
    const balance = fieldAmount(invoice.balance).plus(fieldAmount(amount_applied));
    documents.change("invoices", fieldText(invoice_id), { balance, status: paymentStatus(invoice, balance) });
  }
  const others = documents.all("paymentsReceived").filter(({ payment_id }) => payment_id !== paymentID);
  documents.set("paymentsReceived", others);
  return true;
}

function payInvoice(documents: Documents, invoice: JSONObject, amount: Decimal): string {
  const { invoice_id, invoice_number, date, total, balance } = invoice;
  // An overpayment never makes the balance negative. Paying 100 on a balance of 80 applies 80,
  // leaves 0 and keeps 20 as unused. Paying 50 applies 50, leaves 30 and has nothing unused.
  const applied = lesser(amount, fieldAmount(balance));
  const left = fieldAmount(balance).minus(applied);
  const application = { invoice_id, invoice_number, date, invoice_amount: total, amount_applied: applied };
  documents.change("invoices", String(invoice_id), { balance: left, status: paymentStatus(invoice, left) });
  return addPayment(documents, invoice, { amount, unused_amount: amount.minus(applied), invoices: [application] });
}

/** Records a deposit that wasn't paid by link. Only the quote's number says what the deposit is for. */
export function payAhead(documents: Documents, quote: JSONObject, amount: Decimal, payment_mode: string): string {
  // The same `next` supplies the ID of the retainer invoice and the reference on its payment.
  // `takeBack` depends on that match to find the deposit.
  const next = documents.next("retainerInvoices");
  const retainer = {
    ...next,
    ...customerOf(quote),
    ...{ status: "paid", project_or_estimate_name: quote.estimate_number, total: amount, balance: 0 },
  };
  documents.add("retainerInvoices", zohoDocument("retainerInvoices", String(next.retainerinvoice_id), retainer));
  const { retainerinvoice_id } = next;
  return addPayment(documents, quote, { retainerinvoice_id, payment_mode, amount, unused_amount: amount });
}

/** Takes as much as possible of a deposit off an invoice, as staff do in Books. */
export function applyDeposit(documents: Documents, paymentID: string, invoiceID: string): void {
  const [payment, invoice] = [documents.find("paymentsReceived", paymentID), documents.find("invoices", invoiceID)];
  if (!payment || !invoice) throw new Error(`Books has no payment ${paymentID} or no invoice ${invoiceID}.`);
  const [unused, balance] = [fieldAmount(payment.unused_amount), fieldAmount(invoice.balance)];
  // With 100 unused and a balance of 30, the payment keeps 70 unused and the invoice drops to 0.
  // If either amount is zero, nothing is moved.
  const applied = lesser(unused, balance);
  const left = balance.minus(applied);
  documents.change("paymentsReceived", paymentID, { unused_amount: unused.minus(applied) });
  documents.change("invoices", invoiceID, { balance: left, status: paymentStatus(invoice, left) });
}

function addPayment(documents: Documents, document: JSONObject, payment: JSONObject): string {
  const next = documents.next("paymentsReceived");
  // Later spreads win, so a `payment_mode` in `payment` replaces the default. `payAhead` passes
  // its own mode, while `payInvoice` relies on "Credit Card".
  const whole = { ...next, ...customerOf(document), payment_mode: "Credit Card", ...payment };
  documents.add("paymentsReceived", zohoDocument("paymentsReceived", String(next.payment_id), whole));
  return String(next.payment_id);
}

function customerOf({ customer_id, customer_name, currency_code }: JSONObject): JSONObject {
  return { customer_id, customer_name, currency_code };
}
