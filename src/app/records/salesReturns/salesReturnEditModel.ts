/*
 * Fits the general editor to sales returns: how one is read, checked, confirmed, written and shown
 * afterwards. In the demo, reading and writing work on data in the panel; otherwise both go
 * through `access.ask`, which names the grant that the request needs. Correcting receipts has a
 * grant of its own. `receiptsBlocker` tells whether it is missing, and typing, messages and the
 * part that is sent all depend on it, so that the rest of a return can still be saved without it.
 */
import { Document, type DocumentRecord } from "../../../core/documents/document";
import type { EditResult } from "../../../core/records/editorView";
import {
  documentWithSalesReturn,
  salesReturnAfterDemo,
  salesReturnViewFromDocument,
} from "../../../core/records/salesReturns/demoSalesReturn";
import { knownReceipts } from "../../../core/records/salesReturns/knownReceipts";
import {
  type SalesReturnConfirmation,
  salesReturnConfirmation,
} from "../../../core/records/salesReturns/salesReturnConfirmation";
import { checkedSalesReturn, ReturnField, SalesReturnForm } from "../../../core/records/salesReturns/salesReturnForm";
import type { SalesReturnInput } from "../../../core/records/salesReturns/salesReturnInput";
import {
  NO_RECEIPTS,
  salesReturnForEditing,
  saveSalesReturn,
} from "../../../core/records/salesReturns/salesReturnRequests";
import {
  canCorrectReceipts,
  receiptLabel,
  type SalesReturnEditView,
  salesReturnAmountsText,
  salesReturnLineLabel,
} from "../../../core/records/salesReturns/salesReturnView";
import type { MergeInput } from "../../../core/records/typedOver";
import { clock } from "../../http/runtime";
import type { EditGrant } from "../editAccess";
import { type CheckedForm, EditorModel } from "../editorModel";

/** Edits a sales return. Users with the permission can also correct the receipts of returned goods. */
export class SalesReturnEditModel extends EditorModel<
  DocumentRecord,
  SalesReturnForm,
  SalesReturnInput,
  SalesReturnConfirmation
> {
  /**
   * Tells the user that they lack the permission to correct the receipts. Null if they have it, or if another reason
   * locks the receipts.
   */
  get receiptsBlocker(): string | null {
    const { isDemo, blocker, form } = this;
    // Assumes the permission for a moment, so that `canCorrectReceipts` answers only for the other
    // reasons. If one of those applies, signing in again wouldn't help, and the blocker stays
    // null.
    const others = form && { ...form.read, receiptsAllowed: true };
    if (isDemo || blocker || !others || !canCorrectReceipts(others)) return null;
    // What `access` knows about the grant comes first. The second part covers a return that was
    // read with receipts not allowed.
    return this.access.blocker("receipts") ?? (form.read.receiptsAllowed ? null : NO_RECEIPTS);
  }

  /** True if the receipts can't be edited, even if other fields of the return can. */
  get areReceiptsLocked(): boolean {
    // Without a form there is nothing to correct yet, which counts as locked.
    return !this.form || !canCorrectReceipts(this.form.read) || this.receiptsBlocker !== null;
  }

  /** Message shown in the editor, such as an error. Null if there is none, or if it would repeat `receiptsBlocker`. */
  override get message(): string | null {
    const message = super.message;
    return message === this.receiptsBlocker ? null : message;
  }

  update(field: string, text: string): void {
    // Drops the text before it reaches the form, so that corrections typed before the lock stay as
    // they were.
    if (ReturnField.isOfReceipt(field) && this.areReceiptsLocked) return;
    this.edit(form => SalesReturnForm.type(form, field, text));
  }

  protected nameOf(salesReturn: DocumentRecord) {
    return {
      what: "Sales return",
      name: Document.displayNumber(salesReturn),
      id: salesReturn.id,
      customerID: salesReturn.customerID,
    };
  }

  protected grantFor(): EditGrant {
    return "salesReturn";
  }

  protected async read(document: DocumentRecord, signal: AbortSignal): Promise<SalesReturnEditView> {
    if (!this.isDemo) {
      return this.access.ask("salesReturn", ({ client, zoho }) =>
        salesReturnForEditing(client, zoho.organizationID, document, signal),
      );
    }
    // The demo has no service to ask for prices, so they come from the catalog. An item that isn't
    // found there has a null price.
    const { catalog } = this.app;
    return salesReturnViewFromDocument(
      document,
      ({ itemID, sku }) => catalog.lineItemFor(itemID ?? "", sku)?.rate ?? null,
    );
  }

  protected formOf(read: SalesReturnEditView): SalesReturnForm {
    return SalesReturnForm.of(read);
  }

  protected check(form: SalesReturnForm): CheckedForm<SalesReturnInput> {
    return checkedSalesReturn(form);
  }

  protected changesToConfirm({ read }: SalesReturnForm, input: SalesReturnInput): SalesReturnConfirmation | null {
    return salesReturnConfirmation(read, input);
  }

  protected confirmed(input: SalesReturnInput, { amounts }: SalesReturnConfirmation): SalesReturnInput {
    // Records the total that the person has seen and agreed to, such as $239.00. It is null if
    // only receipts were to be confirmed.
    return { ...input, confirmedValue: amounts?.newTotal ?? null };
  }

  protected async write(
    _document: DocumentRecord,
    { read }: SalesReturnForm,
    input: SalesReturnInput,
  ): Promise<SalesReturnEditView> {
    // Both ways of saving start from the return as it was read, not from the panel's document,
    // which may have changed since.
    if (this.isDemo) return salesReturnAfterDemo(read, input);
    // Asks for the grant for receipts only if the input corrects some. Otherwise a sign-in without
    // it couldn't even save a new date.
    return this.access.ask(input.receipts ? "receipts" : "salesReturn", ({ client, zoho }) =>
      saveSalesReturn(client, zoho.organizationID, read, input),
    );
  }

  protected override outdated({ id }: DocumentRecord, settlingTime: number): void {
    this.app.documents.salesReturns.changedInZoho(id, {}, settlingTime);
  }

  protected saved({ id }: DocumentRecord, read: SalesReturnEditView): void {
    const { salesReturns } = this.app.documents;
    const document = salesReturns.record(id);
    // If the panel no longer has the document, there is nothing to update.
    if (document) salesReturns.showSaved(documentWithSalesReturn(document, read, clock.now()));
  }

  /** Leaves out changes to goods receipts if the user isn't allowed to save them. All other changes can still be saved. */
  protected override sendablePart(form: SalesReturnForm): SalesReturnForm {
    return this.receiptsBlocker ? SalesReturnForm.withReceiptsAsRead(form) : form;
  }

  protected override typedOver(forms: MergeInput<SalesReturnForm>): SalesReturnForm {
    // Correcting a receipt deletes it and records a new one, so forms from before and after a save
    // may name the same receipt differently. `knownReceipts` has to come first, or typed text
    // would be left with a receipt that is gone.
    return super.typedOver(knownReceipts(forms));
  }

  protected override newsOf(forms: MergeInput<SalesReturnForm>, seen: SalesReturnForm): string {
    // Matched in the same way as in `typedOver`, so that a receipt replaced by the person's own
    // save isn't reported as somebody else's change.
    return super.newsOf(knownReceipts(forms), seen);
  }

  protected override labelOf({ lines, receipts }: SalesReturnEditView, field: string): string | null {
    // Goes by the receipt even if the field is a quantity: “receipt.801.quantity.602” is named
    // after receipt 801, while “quantity.602” is named after its line.
    if (ReturnField.isOfReceipt(field)) {
      // The dot after the ID matters. Without it, receipt 80 would also match the fields of
      // receipt 801.
      const receipt = receipts.find(({ id }) => field.startsWith(`receipt.${id}.`));
      return receipt ? `receipt ${receiptLabel(receipt)}` : "the receipts";
    }
    if (!field.startsWith("quantity.")) return null;
    const line = lines.find(each => field === ReturnField.quantity(each));
    return line ? `the quantity of ${salesReturnLineLabel(line)}` : "the lines";
  }

  protected override isTyped({ read, texts }: SalesReturnForm): boolean {
    // Corrections to receipts count as typed even if the permission is missing. Otherwise an
    // editor that still holds some would seem to have no unsaved work.
    return super.isTyped({ read: { ...read, receiptsAllowed: true }, texts });
  }

  protected outcome(read: SalesReturnEditView): EditResult {
    const saved = this.isDemo
      ? "Saved in the demo only. Nothing was sent to Zoho Inventory."
      : "Saved in Zoho Inventory.";
    return { text: `${saved} ${salesReturnAmountsText(read)}`, isPartial: false };
  }
}
