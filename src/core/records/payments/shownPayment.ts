import type { DocumentRecord, PaymentApplication } from "../../documents/document";
import type { Decimal } from "../../values/decimal";
import { trim } from "../../values/text";
import type { PaymentEditView, PaymentTexts } from "./paymentView";
import { clearUnconfirmed, unconfirmedChange } from "./unconfirmedChange";

/**
 * Updates the displayed payment after a save, without a sync. Fields that the service didn't return keep their old
 * values.
 */
export function documentWithPayment(
  document: DocumentRecord,
  payment: PaymentEditView,
  invoiceOf: (id: string) => DocumentRecord | null,
  fetchedAt: number,
): DocumentRecord {
  const applications = payment.applications
    .filter(({ applied }) => !applied.isZero())
    .map(({ invoiceID: id, invoiceNumber, applied: amount }): PaymentApplication => {
      const known = document.applications?.find(each => each.id === id) ?? invoiceOf(id);
      return {
        id,
        amount,
        number: invoiceNumber || (known?.number ?? ""),
        date: known?.date ?? "",
        total: known?.total ?? null,
      };
    });
  const text = (name: keyof PaymentTexts, before: string) =>
    payment.unread.includes(name) ? before : trim(payment[name]);
  return {
    ...clearUnconfirmed(document),
    applications,
    fetchedAt,
    isDetail: true,
    date: text("date", document.date),
    reference: text("reference", document.reference),
    notes: text("notes", document.notes),
    paymentMode: text("mode", document.paymentMode ?? "") || null,
    total: payment.amount,
    balance: payment.unusedAmount,
    invoiceNumbers: applications.map(({ number }) => number).filter(number => number !== ""),
  };
}

/**
 * Lowers an invoice's balance by `more`, the additional amount that a payment now pays. Null if the new balance isn't
 * certain.
 */
export function invoiceWithApplied(invoice: DocumentRecord, more: Decimal, today: string): DocumentRecord | null {
  const { total } = invoice;
  const balance = invoice.balance?.minus(more);
  if (unconfirmedChange(invoice) || !balance || balance.isNegative() || (total && balance.gt(total))) return null;
  return { ...invoice, balance, status: invoicePaymentStatus(invoice, balance, today) };
}

/** Status of an invoice with its new balance. In Books, an overdue invoice stays overdue until it is paid in full. */
function invoicePaymentStatus(
  { total, dueDate, status: was }: DocumentRecord,
  balance: Decimal,
  today: string,
): string {
  if (balance.isZero()) return "paid";
  if (was === "overdue" || (dueDate !== "" && dueDate < today)) return "overdue";
  if (total && balance.lt(total)) return "partially_paid";
  return was === "paid" || was === "partially_paid" ? "sent" : was;
}
