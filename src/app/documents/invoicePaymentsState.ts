import { Document, type DocumentRecord } from "../../core/documents/document";
import type { InvoicePayments, PaymentRow } from "../../core/documents/documentsView";
import { doubtOf } from "../../core/records/payments/doubt";
import { hasUnused, invoicePaymentsAvailable } from "../../core/records/payments/invoiceChoices";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import { isFilling } from "../panel/resultsState";
import type { DocumentModel } from "./documentModel";
import { openRecords } from "./openRecords";

export function invoicePayments(app: AppModel, invoice: DocumentRecord): InvoicePayments {
  const payments = app.documents.paymentsReceived;
  const applied = payments.appliedTo(invoice);
  const available = invoicePaymentsAvailable(invoice, openRecords(payments), applied);
  const syncedAt = app.connection.isDemo ? null : payments.lastSync;
  const number = Document.displayNumber(invoice);
  return {
    applied: applied.map(paymentRow),
    empty: applied.length === 0 ? whyNone(payments, available.length > 0) : null,
    asOf: syncedAt === null ? null : `As of ${Format.dateTimeShort(syncedAt)}`,
    syncing: payments.isSyncing,
    syncDisabled: !payments.canSync,
    notice: payments.notice,
    offers: {
      invoiceID: invoice.id,
      available: available.map(paymentRow),
      unconfirmed: unconfirmed(invoice),
      editTitle: `Change what this payment applies to ${number} and the customer's other invoices`,
      applyTitle: `Open this payment with ${number} added, to apply some of it here`,
      disabled: app.quote.isPresented || app.editors.open !== null,
    },
  };
}

function whyNone(payments: DocumentModel, hasAvailable: boolean): string {
  if (payments.hasDirectory) {
    const none = "No payment received is applied to this invoice";
    return hasAvailable ? `${none}.` : `${none}, and this customer has no unused payment.`;
  }
  if (isFilling(payments)) return "Loading payments received…";
  return "Tessan hasn't read payments received yet. Refresh to find this invoice's payments.";
}

function unconfirmed(invoice: DocumentRecord): string | null {
  const doubt = doubtOf(invoice);
  if (!doubt) return null;
  return doubt.failure === null
    ? "A payment save changed this invoice. Tessan is reading it again before offering payments to apply."
    : `A payment save may have changed this invoice. ${doubt.failure} Refresh the invoice to see what it owes.`;
}

function paymentRow(payment: DocumentRecord): PaymentRow {
  const { id, date, paymentMode, reference, total, balance } = payment;
  return {
    id,
    number: Document.displayNumber(payment),
    details: joinPresent([date, paymentMode ?? "", reference], " · "),
    received: `Received ${Document.formattedAmount(payment, total)}`,
    unused: hasUnused(payment) ? `Unused ${Document.formattedAmount(payment, balance)}` : null,
  };
}
