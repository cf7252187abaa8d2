/*
 * Sets up a customer with a partly used payment and drives the editor that spreads it over her
 * invoices. `beside` loads the invoices and then the payments, and `at` goes on to open the
 * editor. Tests can then compare three views of the same data: the editor's sheet, the records
 * that the panel holds, and the records in the service.
 */
import { invoicePayments } from "../../app/documents/invoicePaymentsState";
import { paymentEditState } from "../../app/records/payments/paymentEditState";
import type { DocumentRecord } from "../../core/documents/document";
import type { PaymentEditState, PaymentFields } from "../../core/records/payments/paymentEditView";
import { MemoryService } from "../service/memoryService";
import { SAVE_PAYMENT } from "../service/records/payments";
import type { Asked } from "../service/standIn";
import { ZohoRecords } from "../service/zoho/zoho";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { AtEditor } from "./atPanel";
import { lookUp, officeModelAt } from "./office";

/**
 * Test data: Ann Smith has paid $300, of which $200 settled invoice 501 and $100 are unused. She owes $100 on 502 and
 * $150 on 503.
 */
export function annsPayment(): ZohoRecords {
  // The amounts have to agree with each other: 200 applied plus 100 unused makes 300, and invoice
  // 501 has a balance of 0 because its full 200 is covered.
  const zoho = new ZohoRecords();
  const invoice = (id: string, total: number, balance: number, status: string) =>
    zohoDocument("invoices", id, { total, balance, status });
  zoho
    .of(Documents)
    .set("invoices", [
      invoice("501", 200, 0, "paid"),
      invoice("502", 100, 100, "sent"),
      invoice("503", 150, 150, "overdue"),
    ]);
  const applied = { invoice_id: "501", invoice_number: "INV-501", invoice_amount: 200, amount_applied: 200 };
  const amounts = { amount: 300, unused_amount: 100, invoices: [applied] };
  zoho.of(Documents).add("paymentsReceived", zohoDocument("paymentsReceived", "901", amounts));
  return zoho;
}

export class PaymentEditing extends AtEditor {
  /**
   * Read once, when the object is built, so it stays the same editor even if `current` changes
   * later.
   */
  readonly editor = this.app.editors.current.payment;

  /** Loads the invoices and the payments, and selects a payment. */
  static async beside(service = new MemoryService(annsPayment())): Promise<PaymentEditing> {
    // Payments come second so that the panel ends on them with a payment selected. The invoices
    // stay needed, since `listed` and `paymentsOf` read them from the app.
    const app = await lookUp(officeModelAt(service), "invoices");
    return new PaymentEditing(await lookUp(app, "paymentsReceived"), service);
  }

  static async at(service?: MemoryService): Promise<PaymentEditing> {
    const at = await PaymentEditing.beside(service);
    await at.open();
    return at;
  }

  get sheet(): PaymentEditState {
    const sheet = paymentEditState(this.app, this.editor);
    if (!sheet) throw new Error("The editor is closed.");
    return sheet;
  }

  /**
   * Fails in two ways: through `sheet` if the editor is closed, and here if it is open but has no
   * payment yet.
   */
  get payment(): PaymentFields {
    const { payment } = this.sheet;
    if (!payment) throw new Error("The payment hasn't been read.");
    return payment;
  }

  /** Save requests that the service received. */
  get saves(): readonly Asked[] {
    return this.service.askedOf(SAVE_PAYMENT);
  }

  /** Balance and status of each invoice in the panel's list, such as "INV-501 0 paid". */
  get listed(): readonly string[] {
    const { records } = this.app.documents.invoices;
    // Sorted as text, which makes the result independent of the panel's order. `map` has already
    // made a new array, so the app's records aren't reordered.
    return records.map(({ number, balance, status }) => `${number} ${balance} ${status}`).sort();
  }

  get inZoho(): Documents {
    return this.service.zoho.of(Documents);
  }

  /** Payments section of an invoice in the panel. */
  paymentsOf(id: string) {
    const invoice = this.app.documents.invoices.records.find(record => record.id === id);
    if (!invoice) throw new Error("There is no such invoice.");
    return invoicePayments(this.app, invoice);
  }

  /** Payment as the panel shows it. */
  get document(): DocumentRecord | null {
    return this.app.documents.paymentsReceived.selected;
  }

  /**
   * Adds each invoice before setting its amount. Keys that are whole numbers are visited in
   * ascending order, so `{ "503": "50", "502": "50" }` handles 502 first.
   */
  apply(amounts: { readonly [invoiceID: string]: string }): void {
    for (const [invoiceID, amount] of Object.entries(amounts)) {
      this.send.addPaymentInvoice(invoiceID);
      this.send.updatePaymentEdit(`applied.${invoiceID}`, amount);
    }
  }

  /**
   * Does nothing if no payment is selected.
   */
  protected openSelected(): void {
    if (this.document) this.editor.open(this.document);
  }
}
