import type { DocumentRecord, PaymentApplication } from "../../documents/document";
import type { Decimal } from "../../values/decimal";
import { trim } from "../../values/text";
import { doubtOf, withoutDoubt } from "./doubt";
import type { PaymentEditView, PaymentTexts } from "./paymentView";

/** The payment as a save left it, so that the panel shows that without a sync. What nobody read stays as it was. */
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
        ...{ id, amount },
        number: invoiceNumber || (known?.number ?? ""),
        date: known?.date ?? "",
        total: known?.total ?? null,
      };
    });
  const text = (name: keyof PaymentTexts, before: string) =>
    payment.unread.includes(name) ? before : trim(payment[name]);
  return {
    ...withoutDoubt(document),
    ...{ applications, fetchedAt, isDetail: true },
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
 * An invoice that has so much more of a payment than when it was read. Null when that can't be, as with one that has been
 * paid otherwise since. `today` is "2026-10-22".
 */
export function invoiceWithApplied(invoice: DocumentRecord, more: Decimal, today: string): DocumentRecord | null {
  const { total } = invoice;
  const balance = invoice.balance?.minus(more);
  if (doubtOf(invoice) || !balance || balance.isNegative() || (total && balance.gt(total))) return null;
  return { ...invoice, balance, status: invoicePaymentStatus(invoice, balance, today) };
}

/** To Books, an invoice that is late stays so until it is paid in full. */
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
