import type { Choice } from "../../controls/choice";
import type { EditorFrame } from "../editorView";

export interface PaymentEditState extends EditorFrame {
  readonly editor: "payment";
  /** Null until the payment is loaded. Stays visible while the payment is loaded again. */
  readonly payment: PaymentFields | null;
}

export interface PaymentFields {
  readonly date: string;
  readonly mode: string;
  readonly reference: string;
  readonly notes: string;
  readonly invoices: readonly PaymentInvoiceRow[];
  /** Amount not applied to any invoice. A dash while a typed amount is invalid. */
  readonly unused: string;
  /** Open invoices that the user can add to the payment. */
  readonly choices: readonly Choice[];
  /** Why no invoice can be added, or why the list may be outdated. */
  readonly choicesNote: string | null;
  /** True if the customer has no open invoice that can be added to the payment. False while this is unknown. */
  readonly isNoneOpen: boolean;
  readonly amounts: string;
}

export interface PaymentInvoiceRow {
  readonly invoiceID: string;
  readonly label: string;
  /** Shown next to the amount, such as "was $250.00" or "owes $298.50". */
  readonly note: string;
  readonly applied: string;
  /** True if the user added this invoice and can remove it again. */
  readonly isAdded: boolean;
}

/** Payments that can be applied to an invoice, with their buttons. */
export interface PaymentOffers<PaymentRow> {
  readonly invoiceID: string;
  /** Payments of the customer with an unused amount. */
  readonly available: readonly PaymentRow[];
  /**
   * Explains why some payments are missing in `available`: a recent save may have changed them or the invoice. Null if
   * none are missing.
   */
  readonly unconfirmed: string | null;
  /** Tooltips of the buttons. */
  readonly editTitle: string;
  readonly applyTitle: string;
  readonly disabled: boolean;
}

export interface PaymentEditIntents {
  /** `field` is "date", "mode", "reference", "notes", or "applied." followed by an invoice ID. */
  updatePaymentEdit(field: string, text: string): void;
  addPaymentInvoice(invoiceID: string): void;
  removePaymentInvoice(invoiceID: string): void;
  /** Opens a payment in the editor, and adds the invoice to it unless `addingInvoiceID` is null. */
  editInvoicePayment(paymentID: string, addingInvoiceID: string | null): void;
}
