import { Decimal } from "../values/decimal";
import type { DocumentRecord } from "./document";

/**
 * Amount of the invoice that was paid, or settled in another way such as a credit. Null for a void invoice, and if Zoho
 * left out a figure.
 */
export function paidAmount({ status, total, balance }: DocumentRecord): Decimal | null {
  return status === "void" || !total || !balance ? null : total.minus(balance);
}

/**
 * Part of the paid amount that doesn't come from the listed payments, but from a credit, for example. Null if there is
 * none.
 */
export function paidOtherwise(payments: readonly DocumentRecord[], invoice: DocumentRecord): Decimal | null {
  const paid = paidAmount(invoice);
  const rest = paid?.minus(Decimal.sum(payments.map(payment => shareOf(payment, invoice.id).most)));
  return rest?.gt(Decimal.zero) ? rest : null;
}

/**
 * Amount that the invoice received from a payment for several invoices. Null if the payment is for a single invoice, or
 * if its split is unknown.
 */
export function partFor(payment: DocumentRecord, invoiceID: string): Decimal | null {
  const { applications } = payment;
  return applications && applications.length > 1 ? shareOf(payment, invoiceID).most : null;
}

/**
 * True for a payment for several invoices whose split is unknown. Only an individual read of the payment tells how much
 * each invoice received.
 */
export function isShareUnknown({ isDetail, applications, invoiceNumbers }: DocumentRecord): boolean {
  return !(isDetail || applications) && invoiceNumbers.length > 1;
}

/** Whether the listed payments add up to "less" or "more" than the paid amount of the invoice. Null if they match. */
export function differenceToPaid(payments: readonly DocumentRecord[], invoice: DocumentRecord): "less" | "more" | null {
  if (paidOtherwise(payments, invoice)) return "less";
  const paid = paidAmount(invoice);
  const shares = payments.map(payment => shareOf(payment, invoice.id));
  return paid?.lt(Decimal.sum(shares.map(({ least }) => least))) ? "more" : null;
}

/**
 * Smallest and largest amount that the invoice can have received from the payment. They differ if the exact amount is
 * unknown.
 */
function shareOf({ applications, total, balance, invoiceNumbers }: DocumentRecord, invoiceID: string) {
  if (applications) {
    const amounts = applications.filter(({ id }) => id === invoiceID).map(({ amount }) => amount ?? Decimal.zero);
    return { least: Decimal.sum(amounts), most: Decimal.sum(amounts) };
  }
  const used = (total ?? Decimal.zero).minus(balance ?? Decimal.zero);
  return { least: invoiceNumbers.length > 1 ? Decimal.zero : used, most: used };
}
