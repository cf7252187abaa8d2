import type { DocumentRecord } from "../../documents/document";
import { DOCUMENT_SEARCH } from "../../documents/documentSearch";
import { Decimal } from "../../values/decimal";
import { sameIgnoringCase } from "../../values/text";
import type { PaymentEditView } from "./paymentView";
import { unconfirmedChange } from "./unconfirmedChange";

/** Unpaid invoice to which the user can apply a payment. */
export interface InvoiceChoice {
  readonly invoiceID: string;
  readonly invoiceNumber: string;
  readonly date: string;
  readonly currency: string;
  /** Unpaid balance. Null while unknown. */
  readonly owed: Decimal | null;
}

const FINISHED = ["void", "draft", "paid"];

export function invoiceChoice({ id, number, date, currency, balance }: DocumentRecord): InvoiceChoice {
  return { invoiceID: id, invoiceNumber: number, date, currency, owed: balance };
}

export function invoiceCanReceive({ kind, balance, status }: DocumentRecord): boolean {
  return kind === "invoices" && isPositive(balance) && !FINISHED.includes(status.toLowerCase());
}

export function hasUnused({ kind, balance }: DocumentRecord): boolean {
  return kind === "paymentsReceived" && isPositive(balance);
}

/**
 * Open invoices that the user can add to the payment, newest first. Leaves out invoices that an unconfirmed save may
 * have changed.
 */
export function paymentInvoiceChoices(
  { customerID, currency, applications }: PaymentEditView,
  invoices: readonly DocumentRecord[],
): readonly InvoiceChoice[] {
  const taken = new Set(applications.map(({ invoiceID }) => invoiceID));
  return invoices
    .filter(invoice => invoice.customerID === customerID && !taken.has(invoice.id))
    .filter(invoice => customerID !== null && sameCurrency(invoice.currency, currency))
    .filter(invoice => invoiceCanReceive(invoice) && !unconfirmedChange(invoice))
    .sort(DOCUMENT_SEARCH.compare)
    .map(invoiceChoice);
}

/** Payments that can be applied to the invoice, newest first. `applied` are payments that the invoice already has. */
export function invoicePaymentsAvailable(
  invoice: DocumentRecord,
  payments: readonly DocumentRecord[],
  applied: readonly DocumentRecord[],
  ownCurrency: string,
): readonly DocumentRecord[] {
  if (!invoice.customerID || !invoiceCanReceive(invoice) || unconfirmedChange(invoice)) return [];
  const taken = new Set(applied.map(({ id }) => id));
  return payments
    .filter(payment => payment.customerID === invoice.customerID && !taken.has(payment.id))
    .filter(payment => hasUnused(payment) && !unconfirmedChange(payment))
    .filter(({ currency }) => mayBeIn(invoice.currency, currency, ownCurrency))
    .sort(DOCUMENT_SEARCH.compare);
}

/** Compares two currency codes. False if one is unknown. */
export function sameCurrency(left: string, right: string): boolean {
  return left !== "" && sameIgnoringCase(left, right);
}

/** True if the payment's currency may be the wanted one. An empty `currency` is a foreign currency that isn't known yet. */
function mayBeIn(wanted: string, currency: string, ownCurrency: string): boolean {
  if (currency !== "") return sameCurrency(currency, wanted);
  return wanted !== "" && !sameCurrency(wanted, ownCurrency);
}

function isPositive(amount: Decimal | null): boolean {
  return amount?.gt(Decimal.zero) ?? false;
}
