import type { DocumentRecord } from "../../../core/documents/document";
import { appliedDeltas } from "../../../core/records/payments/paymentChanges";
import type { PaymentInput } from "../../../core/records/payments/paymentInput";
import type { PaymentEditView } from "../../../core/records/payments/paymentView";
import { documentWithPayment, invoiceWithApplied } from "../../../core/records/payments/shownPayment";
import { calendarDate } from "../../../core/values/calendarDate";
import type { DocumentModel, DocumentModels } from "../../documents/documentModel";
import { clock } from "../../http/runtime";
import { SETTLING_TIME } from "../editorModel";

/** A save of a payment, and what the lists of payments and invoices show of it at once. */
export class SentPayment {
  /** As they were when it was sent. One that was read since may have its new balance already. */
  private readonly invoices: ReadonlyMap<string, DocumentRecord | null>;

  constructor(
    private readonly documents: DocumentModels,
    private readonly before: PaymentEditView,
    input: PaymentInput,
  ) {
    const changed = [...appliedDeltas(before, input).keys()];
    this.invoices = new Map(changed.map(id => [id, documents.invoices.index.row(id)]));
  }

  get invoiceIDs(): readonly string[] {
    return [...this.invoices.keys()];
  }

  landed(payment: PaymentEditView): void {
    const { paymentsReceived, invoices } = this.documents;
    const invoiceOf = (id: string) => invoices.record(id);
    const document = paymentsReceived.record(payment.id);
    if (document) showUntilRead(paymentsReceived, documentWithPayment(document, payment, invoiceOf, clock.now()));
    const unclear: string[] = [];
    for (const [id, more] of appliedDeltas(this.before, payment)) {
      const invoice = invoices.index.row(id) === this.invoices.get(id) ? invoices.latest(id) : null;
      const changed = invoice && invoiceWithApplied(invoice, more, calendarDate(clock.now()));
      if (changed) showUntilRead(invoices, changed);
      else unclear.push(id);
    }
    if (unclear.length > 0) invoices.doubt(unclear);
  }

  /** An invoice may owe less by now than the list has, so that the same would be refused again. */
  refused(): void {
    for (const id of this.invoices.keys()) this.documents.invoices.changedInZoho(id);
  }

  /** Nobody knows whether it landed. */
  lost(): void {
    this.documents.paymentsReceived.doubt([this.before.id], SETTLING_TIME);
    this.documents.invoices.doubt([...this.invoices.keys()], SETTLING_TIME);
  }
}

/** Books works out more than the figures, and words it in its own way. The demo has nothing to read. */
function showUntilRead(documents: DocumentModel, document: DocumentRecord): void {
  documents.showSaved(document);
  documents.changedInZoho(document.id, document);
}
