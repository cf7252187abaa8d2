import type { DocumentRecord } from "../../core/documents/document";
import { appliedDeltas } from "../../core/records/payments/paymentChanges";
import type { PaymentEditView } from "../../core/records/payments/paymentEditView";
import type { PaymentInput } from "../../core/records/payments/paymentInput";
import { documentWithPayment, invoiceWithApplied } from "../../core/records/payments/shownPayment";
import type { DocumentModels } from "../documents/documentModel";
import type { UnconfirmedRecords } from "../documents/unconfirmedRecords";
import { clock } from "../http/runtime";

/** A save of a payment, and what the lists of payments and invoices show of it at once. */
export class SentPayment {
  /** As they were when it was sent. One that was read since may have its new balance already. */
  private readonly invoices: ReadonlyMap<string, DocumentRecord | null>;

  constructor(
    private readonly documents: DocumentModels,
    private readonly unconfirmed: UnconfirmedRecords,
    private readonly before: PaymentEditView,
    input: PaymentInput,
  ) {
    const changed = [...appliedDeltas(before, input).keys()];
    this.invoices = new Map(changed.map(id => [id, documents.invoices.record(id)]));
  }

  landed(payment: PaymentEditView): void {
    const { paymentsReceived, invoices } = this.documents;
    const invoiceOf = (id: string) => invoices.record(id);
    const document = paymentsReceived.record(payment.id);
    if (document) paymentsReceived.showSaved(documentWithPayment(document, payment, invoiceOf, clock.now()));
    const unclear: string[] = [];
    for (const [id, more] of appliedDeltas(this.before, payment)) {
      const invoice = invoiceOf(id);
      const changed = invoice && invoice === this.invoices.get(id) ? invoiceWithApplied(invoice, more) : null;
      if (changed) invoices.showSaved(changed);
      else unclear.push(id);
    }
    if (unclear.length > 0) this.unconfirmed.add(invoices, unclear);
  }

  /** Nobody knows whether it landed. */
  lost(): void {
    this.unconfirmed.add(this.documents.paymentsReceived, [this.before.id]);
    this.unconfirmed.add(this.documents.invoices, [...this.invoices.keys()]);
  }
}
