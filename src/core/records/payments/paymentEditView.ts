import type { Choice } from "../../controls/choice";
import type { EditorFrame } from "../editorView";

/** The sheet of a payment received. */
export interface PaymentEditState extends EditorFrame {
  readonly editor: "payment";
  /** Null until the payment has been read for the first time. Then it stays in sight, whatever is read again. */
  readonly payment: PaymentFields | null;
}

export interface PaymentFields {
  readonly date: string;
  readonly mode: string;
  readonly reference: string;
  readonly notes: string;
  readonly invoices: readonly PaymentInvoiceRow[];
  /** What would be left of the payment. A dash while an amount can't be read. */
  readonly unused: string;
  /** The customer's other invoices that can take some of the payment. */
  readonly choices: readonly Choice[];
  /** Why there are none, or may be others. */
  readonly choicesNote: string | null;
  /** There are none, as far as anybody knows. */
  readonly isNoneOpen: boolean;
  readonly amounts: string;
}

export interface PaymentInvoiceRow {
  readonly invoiceID: string;
  readonly label: string;
  /** "was $250.00", "owes $298.50" */
  readonly note: string;
  readonly applied: string;
  /** It can be taken off again. */
  readonly isAdded: boolean;
}

/** What an invoice's payments can be changed with. */
export interface PaymentOffers<PaymentRow> {
  readonly invoiceID: string;
  /** The customer's payments that have something left for the invoice. */
  readonly available: readonly PaymentRow[];
  /** Why none are offered while a save may have changed the invoice. */
  readonly unconfirmed: string | null;
  /** The hover texts. */
  readonly editTitle: string;
  readonly applyTitle: string;
  readonly disabled: boolean;
}

export interface PaymentEditIntents {
  /** "date", "mode", "reference", "notes", or "applied." with an invoice's ID. */
  updatePaymentEdit(field: string, text: string): void;
  addPaymentInvoice(invoiceID: string): void;
  removePaymentInvoice(invoiceID: string): void;
  /** Opens the editor, with an invoice added to the payment unless that is null. */
  editInvoicePayment(paymentID: string, addingInvoiceID: string | null): void;
}
