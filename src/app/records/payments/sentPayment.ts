import type { DocumentRecord } from "../../../core/documents/document";
import { appliedDeltas } from "../../../core/records/payments/paymentChanges";
import type { PaymentInput } from "../../../core/records/payments/paymentInput";
import type { PaymentEditView } from "../../../core/records/payments/paymentView";
import { documentWithPayment, invoiceWithApplied } from "../../../core/records/payments/shownPayment";
import { calendarDate } from "../../../core/values/calendarDate";
import type { DocumentModel, DocumentModels } from "../../documents/documentModel";
import { clock } from "../../http/runtime";
import { SETTLING_TIME } from "../editorModel";

/** Payment being saved. Updates the panel's lists of payments and invoices as soon as the outcome is known. */
export class SentPayment {
  /** Affected invoices as they were before the save. An invoice read again since then may already have its new balance. */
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
    if (unclear.length > 0) invoices.doubt(unclear, true);
  }

  /** Reads the invoices again after a failed save, because their balances may have been outdated. */
  refused(): void {
    for (const id of this.invoices.keys()) this.documents.invoices.changedInZoho(id);
  }

  /** Marks the payment and its invoices as uncertain until they have been read again. */
  outcomeUnknown(): void {
    this.documents.paymentsReceived.doubt([this.before.id], false, SETTLING_TIME);
    this.documents.invoices.doubt([...this.invoices.keys()], false, SETTLING_TIME);
  }
}

/** Shows a saved payment or invoice at once, and then loads it again in case Books has changed other fields. */
function showUntilRead(documents: DocumentModel, document: DocumentRecord): void {
  documents.showSaved(document);
  documents.changedInZoho(document.id, document);
}
