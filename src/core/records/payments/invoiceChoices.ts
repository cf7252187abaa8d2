import type { DocumentRecord } from "../../documents/document";
import { DOCUMENT_SEARCH } from "../../documents/documentSearch";
import { Decimal } from "../../values/decimal";
import { sameIgnoringCase } from "../../values/text";
import { doubtOf } from "./doubt";
import type { PaymentEditView } from "./paymentView";

/** An invoice that a payment can be applied to. */
export interface InvoiceChoice {
  readonly invoiceID: string;
  readonly invoiceNumber: string;
  readonly date: string;
  readonly currency: string;
  /** As the list of invoices has it. */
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

/** The customer's open invoices that the payment isn't applied to, newest first. None of what a save left in doubt. */
export function paymentInvoiceChoices(
  { customerID, currency, applications }: PaymentEditView,
  invoices: readonly DocumentRecord[],
): readonly InvoiceChoice[] {
  const taken = new Set(applications.map(({ invoiceID }) => invoiceID));
  return invoices
    .filter(invoice => invoice.customerID === customerID && !taken.has(invoice.id))
    .filter(invoice => customerID !== null && sameCurrency(invoice.currency, currency))
    .filter(invoice => invoiceCanReceive(invoice) && !doubtOf(invoice))
    .sort(DOCUMENT_SEARCH.compare)
    .map(invoiceChoice);
}

/**
 * The customer's payments with something left for the invoice, newest first. `applied` are those that it has, and
 * `ownCurrency` is the organization's.
 */
export function invoicePaymentsAvailable(
  invoice: DocumentRecord,
  payments: readonly DocumentRecord[],
  applied: readonly DocumentRecord[],
  ownCurrency: string,
): readonly DocumentRecord[] {
  if (!invoice.customerID || !invoiceCanReceive(invoice) || doubtOf(invoice)) return [];
  const taken = new Set(applied.map(({ id }) => id));
  return payments
    .filter(payment => payment.customerID === invoice.customerID && !taken.has(payment.id))
    .filter(payment => hasUnused(payment) && !doubtOf(payment))
    .filter(({ currency }) => mayBeIn(invoice.currency, currency, ownCurrency))
    .sort(DOCUMENT_SEARCH.compare);
}

/** Never for one that isn't known. */
export function sameCurrency(left: string, right: string): boolean {
  return left !== "" && sameIgnoringCase(left, right);
}

/** A payment whose currency isn't known yet is in a foreign one. It is read before any of it is applied. */
function mayBeIn(wanted: string, currency: string, ownCurrency: string): boolean {
  if (currency !== "") return sameCurrency(currency, wanted);
  return wanted !== "" && !sameCurrency(wanted, ownCurrency);
}

function isPositive(amount: Decimal | null): boolean {
  return amount?.gt(Decimal.zero) ?? false;
}
