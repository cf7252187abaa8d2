import { Decimal } from "../values/decimal";
import type { DocumentRecord } from "./document";

/** What has been paid of an invoice, or taken off it in another way. Null where Zoho leaves out a figure. */
export function paidAmount({ status, total, balance }: DocumentRecord): Decimal | null {
  return status === "void" || !total || !balance ? null : total.minus(balance);
}

/** How much of it the listed payments don't account for: a credit, a deposit or a write-off. Null for nothing. */
export function paidOtherwise(payments: readonly DocumentRecord[], invoice: DocumentRecord): Decimal | null {
  const paid = paidAmount(invoice);
  const rest = paid?.minus(Decimal.sum(payments.map(payment => shareOf(payment, invoice.id).most)));
  return rest?.gt(Decimal.zero) ? rest : null;
}

/** What of a payment for several invoices has gone to this one. Null for one, and where it isn't known yet. */
export function partFor(payment: DocumentRecord, invoiceID: string): Decimal | null {
  const { applications } = payment;
  return applications && applications.length > 1 ? shareOf(payment, invoiceID).most : null;
}

/** Only its own read says how much each of its invoices has got. */
export function isShareUnknown({ isDetail, applications, invoiceNumbers }: DocumentRecord): boolean {
  return !(isDetail || applications) && invoiceNumbers.length > 1;
}

/**
 * How the payments that are listed as applied to an invoice differ from what has been paid of it. "less": one is missing, or the
 * rest was a credit. "more": one has been taken back.
 */
export function differenceToPaid(payments: readonly DocumentRecord[], invoice: DocumentRecord): "less" | "more" | null {
  if (paidOtherwise(payments, invoice)) return "less";
  const paid = paidAmount(invoice);
  const shares = payments.map(payment => shareOf(payment, invoice.id));
  return paid?.lt(Decimal.sum(shares.map(({ least }) => least))) ? "more" : null;
}

/** What of a payment can have gone to the invoice. Its row of the list only names its invoices. */
function shareOf({ applications, total, balance, invoiceNumbers }: DocumentRecord, invoiceID: string) {
  if (applications) {
    const amounts = applications.filter(({ id }) => id === invoiceID).map(({ amount }) => amount ?? Decimal.zero);
    return { least: Decimal.sum(amounts), most: Decimal.sum(amounts) };
  }
  const used = (total ?? Decimal.zero).minus(balance ?? Decimal.zero);
  return { least: invoiceNumbers.length > 1 ? Decimal.zero : used, most: used };
}
