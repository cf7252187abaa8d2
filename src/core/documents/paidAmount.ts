import { Decimal } from "../values/decimal";
import type { DocumentRecord } from "./document";

/** What has been paid of an invoice, or taken off it in another way. Null where Zoho leaves out a figure. */
export function paidAmount({ status, total, balance }: DocumentRecord): Decimal | null {
  return status === "void" || !total || !balance ? null : total.minus(balance);
}

/**
 * Whether the payments that are listed as applied to an invoice come to what has been paid of it. Otherwise one is missing or has
 * been taken back, or the rest was no payment, but a credit.
 */
export function comeToPaid(payments: readonly DocumentRecord[], invoice: DocumentRecord): boolean {
  const paid = paidAmount(invoice);
  const shares = payments.map(payment => shareOf(payment, invoice.id));
  const [least, most] = [0, 1].map(end => Decimal.sum(shares.map(share => share[end] ?? Decimal.zero)));
  return !paid || !least || !most || !(paid.lt(least) || paid.gt(most));
}

/** The least and the most of a payment that can have gone to the invoice. Its row of the list only names its invoices. */
function shareOf(payment: DocumentRecord, invoiceID: string): readonly [least: Decimal, most: Decimal] {
  const { applications, total, balance, invoiceNumbers } = payment;
  if (applications) {
    const amounts = applications.filter(({ id }) => id === invoiceID).map(({ amount }) => amount ?? Decimal.zero);
    return [Decimal.sum(amounts), Decimal.sum(amounts)];
  }
  const used = (total ?? Decimal.zero).minus(balance ?? Decimal.zero);
  return [invoiceNumbers.length > 1 ? Decimal.zero : used, used];
}
