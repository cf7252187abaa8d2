import { Document, type DocumentRecord } from "../../core/documents/document";
import type { InvoicePayments, PaymentRow } from "../../core/documents/documentsView";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import { isFilling } from "../panel/resultsState";
import type { DocumentModel } from "./documentModel";

export function invoicePayments(app: AppModel, invoice: DocumentRecord): InvoicePayments {
  const payments = app.documents.paymentsReceived;
  const applied = payments.appliedTo(invoice).map(paymentRow);
  const syncedAt = app.connection.isDemo ? null : payments.lastSync;
  return {
    applied,
    empty: applied.length === 0 ? whyNone(payments) : null,
    asOf: syncedAt === null ? null : `As of ${Format.dateTimeShort(syncedAt)}`,
    syncing: payments.isSyncing,
    syncDisabled: !payments.canSync,
    notice: payments.notice,
  };
}

function whyNone(payments: DocumentModel): string {
  if (payments.hasDirectory) return "No payment received is applied to this invoice.";
  if (isFilling(payments)) return "Loading payments received…";
  return "Tessan hasn't read payments received yet. Refresh to find this invoice's payments.";
}

function paymentRow(payment: DocumentRecord): PaymentRow {
  const { id, date, paymentMode, reference, total, balance } = payment;
  return {
    id,
    number: Document.displayNumber(payment),
    details: joinPresent([date, paymentMode ?? "", reference], " · "),
    received: `Received ${Document.formattedAmount(payment, total)}`,
    unused:
      balance && !balance.isZero() && !balance.isNegative()
        ? `Unused ${Document.formattedAmount(payment, balance)}`
        : null,
  };
}
