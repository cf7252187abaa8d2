/*
 * Carries one edit of a received payment from reading it to telling the lists how its save ended.
 * Opening leads to read, which fetches the payment while the customer's invoices are read beside
 * it; formOf and show then turn the result into a form. User input replaces that form, and check,
 * changesToConfirm and confirmed prepare what write sends. write also creates the SentPayment that
 * saved or saveFailed informs afterwards. The set of customer invoice IDs is shared state: it
 * decides which invoices can be chosen and whether a balance counts as known.
 */
import { Document, type DocumentRecord } from "../../../core/documents/document";
import type { AmountChanges } from "../../../core/records/documents/amountChanges";
import type { EditResult } from "../../../core/records/editorView";
import { customersInvoices } from "../../../core/records/payments/customersInvoices";
import {
  type InvoiceChoice,
  invoiceChoice,
  paymentInvoiceChoices,
  sameCurrency,
} from "../../../core/records/payments/invoiceChoices";
import { appliedChanges, paymentAfterDemo } from "../../../core/records/payments/paymentChanges";
import { checkedPayment, PaymentEditForm } from "../../../core/records/payments/paymentForm";
import type { PaymentInput } from "../../../core/records/payments/paymentInput";
import { paymentForEditing, savePayment } from "../../../core/records/payments/paymentRequests";
import {
  applicationLabel,
  PAYMENT_TEXTS,
  type PaymentEditView,
  paymentAmountsText,
  paymentViewFromDocument,
} from "../../../core/records/payments/paymentView";
import { RecordEditError } from "../../../core/records/recordWrite";
import type { MergeInput } from "../../../core/records/typedOver";
import type { Decimal } from "../../../core/values/decimal";
import { deepEqual, isOneOf } from "../../../core/values/equal";
import { describe, TessanError } from "../../../core/values/errors";
import { splitAtFirst } from "../../../core/values/text";
import { openRecords } from "../../documents/openRecords";
import { clock } from "../../http/runtime";
import { SingleTask } from "../../http/singleTask";
import type { EditGrant } from "../editAccess";
import { type CheckedForm, EditorModel } from "../editorModel";
import { SentPayment } from "./sentPayment";

/** Edits a received payment, and how much of it is applied to each invoice. */
export class PaymentEditModel extends EditorModel<DocumentRecord, PaymentEditForm, PaymentInput> {
  /** Why the customer's invoices couldn't be read. Null if there was no error. */
  invoicesProblem: string | null = null;
  /** Invoice to add to the form once the payment has been read. */
  private adding: InvoiceChoice | null = null;
  /**
   * The latest payment handed to write. It stays after the save, so affectedIDs goes on naming its
   * invoices until another write replaces it.
   */
  private sent: SentPayment | null = null;
  /** IDs of the customer's invoices. Null until read from Zoho. */
  private customerInvoiceIDs: ReadonlySet<string> | null = null;
  private readonly readingInvoices = new SingleTask();

  get isReadingInvoices(): boolean {
    return this.readingInvoices.isUnderWay;
  }

  /** Open invoices of the customer that can be added to the payment. Empty while they are being read. */
  get choices(): readonly InvoiceChoice[] {
    // The list is empty during a reading, so that nobody picks an invoice by an old balance.
    // Without the customer's IDs, as in the demo or after a failed reading, no open invoice is
    // dropped for lacking one; outside the demo its owed amount is then null.
    const { form } = this;
    if (!form || this.isReadingInvoices) return [];
    const open = paymentInvoiceChoices(form.read, openRecords(this.app.documents.invoices));
    return open
      .filter(({ invoiceID }) => !form.applied.has(invoiceID) && (this.customerInvoiceIDs?.has(invoiceID) ?? true))
      .map(choice => ({ ...choice, owed: this.owedBy(choice.invoiceID) }));
  }

  /** Returns the form with the current balances of the invoices that the user has added. */
  asOwed(form: PaymentEditForm): PaymentEditForm {
    return PaymentEditForm.withOwed(form, id => this.owedBy(id));
  }

  /** Balance of an invoice. Null until read again from Zoho, because colleagues may have recorded other payments. */
  private owedBy(invoiceID: string): Decimal | null {
    const invoice = this.app.documents.invoices.index.row(invoiceID);
    return invoice && (this.isDemo || this.customerInvoiceIDs?.has(invoiceID)) ? Document.amountDue(invoice) : null;
  }

  /**
   * Opens the payment, with an invoice to add if one is given. If an edit that was left earlier
   * comes back instead of this editor, the invoice goes there: through adding while that one is
   * loading, since formOf will pick it up, or straight into its form.
   */
  override open(payment: DocumentRecord, adding: InvoiceChoice | null = null): void {
    if (this.isOpen) return;
    this.adding = adding;
    super.open(payment);
    const { payment: left } = this.app.editors.current;
    if (!adding || left === this) return;
    if (left.isLoading) left.adding = adding;
    else left.edit(form => withInvoice(form, adding));
  }

  /** Opens the editor of a payment. `addingInvoiceID`: invoice that the payment should also pay, or null. */
  openFor(paymentID: string, addingInvoiceID: string | null): void {
    // Does nothing if the list lacks the payment, a quote is on show or an editor is open. An
    // unknown invoice doesn't prevent opening; the payment then opens without it.
    const { documents, editors, quote } = this.app;
    const payment = documents.paymentsReceived.record(paymentID);
    const invoice = addingInvoiceID === null ? null : documents.invoices.record(addingInvoiceID);
    if (payment && !quote.isPresented && !editors.open) this.open(payment, invoice && invoiceChoice(invoice));
  }

  /**
   * Changes a field of the form. `field` is a name such as "notes", or "applied." and an invoice ID for the amount
   * applied to that invoice.
   */
  update(field: string, text: string): void {
    // For example, "applied.503" splits into "applied" and "503". A name that fits neither branch
    // is ignored.
    const [part, invoiceID] = splitAtFirst(field, ".");
    if (isOneOf(PAYMENT_TEXTS, field)) this.edit(form => PaymentEditForm.type(form, field, text));
    else if (part === "applied" && invoiceID) this.edit(form => PaymentEditForm.typeApplied(form, invoiceID, text));
  }

  addInvoice(invoiceID: string): void {
    // Looked up among the current choices, so an invoice that is already in the form, or any
    // invoice during a reading, isn't added.
    const invoice = this.choices.find(choice => choice.invoiceID === invoiceID);
    if (invoice) this.edit(form => PaymentEditForm.addInvoice(form, invoice));
  }

  removeInvoice(invoiceID: string): void {
    this.edit(form => PaymentEditForm.removeInvoice(form, invoiceID));
  }

  override get affectedIDs(): readonly string[] {
    return [...super.affectedIDs, ...(this.sent?.invoiceIDs ?? [])];
  }

  protected nameOf(payment: DocumentRecord) {
    return { what: "Payment", name: Document.displayNumber(payment), id: payment.id, customerID: payment.customerID };
  }

  protected grantFor(): EditGrant {
    return "payment";
  }

  protected async read({ id, customerID }: DocumentRecord, signal: AbortSignal): Promise<PaymentEditView> {
    if (this.isDemo) return this.readDemo(id);
    // The invoices are read without waiting for them, so the form can appear before their balances
    // are known. A failure there sets invoicesProblem and doesn't fail the payment's reading.
    for (const kind of ["invoices", "paymentsReceived"] as const) this.app.documents[kind].readDue();
    this.readInvoices(customerID);
    return this.access.ask("payment", ({ client, zoho }) => paymentForEditing(client, zoho.organizationID, id, signal));
  }

  protected override begin(): void {
    // IDs left from an earlier reading would let owedBy present old balances as known, so the
    // reading is stopped and its results are dropped before the new start.
    this.readingInvoices.cancel();
    this.customerInvoiceIDs = null;
    this.invoicesProblem = null;
    super.begin();
  }

  protected formOf(payment: PaymentEditView): PaymentEditForm {
    const form = PaymentEditForm.of(payment);
    return this.adding ? withInvoice(form, this.adding) : form;
  }

  /** Merges the user's changes into the newly loaded payment, without adding an invoice twice. */
  protected override typedOver(forms: MergeInput<PaymentEditForm>): PaymentEditForm {
    const form = PaymentEditForm.acceptSuggestions(super.typedOver(forms));
    // An invoice that was added may meanwhile be applied in Zoho, for example because a save
    // without an answer landed. It would then stand in the form twice, as an application and as an
    // addition.
    return { ...form, added: form.added.filter(({ invoiceID }) => !forms.now.applied.has(invoiceID)) };
  }

  protected override labelOf({ applications }: PaymentEditView, key: string): string | null {
    const invoice = applications.find(({ invoiceID }) => invoiceID === key);
    return invoice ? `the amount applied to ${applicationLabel(invoice)}` : null;
  }

  /**
   * Takes in the payment just read. Its customer can differ from the one in the list, and then
   * that customer's invoices are read instead. An empty currency is filled from the list.
   */
  protected override show(read: PaymentEditView): void {
    const { adding, target } = this;
    if (read.customerID !== target?.customerID) this.readInvoices(read.customerID);
    const listed = this.app.documents.paymentsReceived.latest(read.id);
    const payment = { ...read, currency: read.currency || (listed?.currency ?? "") };
    super.show(payment);
    // Cleared only now, because formOf reads it when a form is built. The local copy still serves
    // the currency check below.
    this.adding = null;
    if (listed) this.tellList(listed, payment);
    // withInvoice has already left out an invoice in another currency, so this explains its
    // absence. A EUR payment opened for INV-502 in CAD is refused with both currencies named. A
    // blocked payment has its own reason and gets no second message.
    if (!adding || payment.blocked || sameCurrency(payment.currency, adding.currency)) return;
    const wanted = `${adding.invoiceNumber || "the invoice"} is in ${adding.currency || "an unknown one"}`;
    this.refuse(
      `This payment is in ${payment.currency || "an unknown currency"}, and ${wanted}. It can't be applied there.`,
    );
  }

  protected check(form: PaymentEditForm): CheckedForm<PaymentInput> {
    // Balances are looked up at each check, so a sync that arrives while the sheet is open counts
    // at once.
    return checkedPayment(this.asOwed(form));
  }

  protected changesToConfirm(form: PaymentEditForm, input: PaymentInput): AmountChanges | null {
    return appliedChanges(form.read, input, PaymentEditForm.addedNumbers(form));
  }

  protected confirmed(input: PaymentInput, { newTotal }: AmountChanges): PaymentInput {
    return { ...input, confirmedApplied: newTotal };
  }

  protected async write(_: DocumentRecord, form: PaymentEditForm, input: PaymentInput): Promise<PaymentEditView> {
    const { read } = form;
    // Created before anything is sent, so that saved, saveFailed and affectedIDs can rely on it
    // however the request ends. The demo needs it as well, since its lists change in the same way.
    this.sent = new SentPayment(this.app.documents, read, input);
    if (this.isDemo) return paymentAfterDemo(read, input, PaymentEditForm.addedNumbers(form));
    if (this.sent.invoiceIDs.length > 0) this.app.refunds.paidOtherwise(this.sent.invoiceIDs);
    return this.access.ask("payment", ({ client, zoho }) => savePayment(client, zoho.organizationID, read, input));
  }

  protected saved(_: DocumentRecord, payment: PaymentEditView): void {
    this.sent?.landed(payment);
  }

  protected override saveFailed(_: DocumentRecord, error: unknown): void {
    // Only an uncertain error leaves it open whether Zoho has the change. Any other error is
    // treated as a save that changed nothing.
    if (error instanceof RecordEditError && error.kind === "uncertain") this.sent?.outcomeUnknown();
    else this.sent?.refused();
  }

  protected outcome(payment: PaymentEditView): EditResult {
    const saved = this.isDemo ? "Saved in the demo only. Nothing was sent to Zoho Books." : "Saved in Zoho Books.";
    return { text: `${saved} ${paymentAmountsText(payment)}`, isPartial: false };
  }

  /** Reads the customer's invoices again, because the list in the panel may be half an hour old. */
  private readInvoices(customerID: string | null): void {
    const { connection, documents } = this.app;
    const { zoho } = connection;
    documents.invoices.need();
    // In the demo, or without a customer, there is nobody to ask. The IDs then stay null.
    if (!zoho || customerID === null) return;
    this.readingInvoices.start(signal => customersInvoices({ ...zoho, signal, now: clock.now }, customerID), {
      done: read => {
        this.customerInvoiceIDs = new Set(read.map(({ id }) => id));
        // New suggestions can change amounts in the form. That must not happen while the user is
        // confirming them or while they are being sent.
        if (this.form && !this.isSaving && !this.confirmation) {
          this.form = PaymentEditForm.withNewSuggestions(this.form, id => this.owedBy(id));
        }
        this.notify();
      },
      failed: error => {
        this.invoicesProblem = `Tessan couldn't read what this customer owes. ${describe(error)}`;
        this.notify();
      },
    });
  }

  /** Updates the payment in the panel's list with data that Zoho's list lacks, such as the currency. */
  private tellList(listed: DocumentRecord, { id, currency, blocked, unusedAmount }: PaymentEditView): void {
    // A payment without an unused amount keeps the list's balance. An amount of 0 is passed on,
    // which is how a payment that was used up elsewhere stops being offered.
    const news = { currency, isLocked: blocked !== null, balance: unusedAmount ?? listed.balance };
    const { isLocked = false, balance } = listed;
    // A missing isLocked counts as false, so a payment that reads just as it is listed causes no
    // change to the list.
    if (deepEqual(news, { currency: listed.currency, isLocked, balance })) return;
    this.app.documents.paymentsReceived.changedInZoho(id, { ...listed, ...news });
  }

  private readDemo(id: string): PaymentEditView {
    // Fails both for a payment that the list lacks and for one that can't be turned into a view
    // for editing.
    const document = this.app.documents.paymentsReceived.record(id);
    const payment = document && paymentViewFromDocument(document);
    if (payment) return payment;
    throw TessanError.message("This demo payment can't be edited.");
  }
}

/**
 * Returns the form unchanged if the payment is blocked or the currencies differ. It says nothing
 * about that; show gives the reason.
 */
function withInvoice(form: PaymentEditForm, invoice: InvoiceChoice): PaymentEditForm {
  const { blocked, currency } = form.read;
  return !blocked && sameCurrency(currency, invoice.currency) ? PaymentEditForm.addInvoice(form, invoice) : form;
}
