import { Decimal } from "../values/decimal";
import type { DocumentRecord } from "./document";

/** What has been paid of an invoice, or taken off it in another way. Null where Zoho leaves out a figure. */
export function paidAmount({ status, total, balance }: DocumentRecord): Decimal | null {
  return status === "void" || !total || !balance ? null : total.minus(balance);
}

/**
 * How the payments that are listed as applied to an invoice differ from what has been paid of it. "less": one is missing, or the
 * rest was a credit. "more": one has been taken back.
 */
export function differenceToPaid(payments: readonly DocumentRecord[], invoice: DocumentRecord): "less" | "more" | null {
  const paid = paidAmount(invoice);
  const shares = payments.map(payment => shareOf(payment, invoice.id));
  if (paid?.gt(Decimal.sum(shares.map(({ most }) => most)))) return "less";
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
