/*
 * Turns the payment editor into the state that its sheet displays. The frame comes from the same
 * helper as other editors use, and the payment's fields are added once there is a form. Those
 * fields join the text as the user typed it with the balances that the editor knows at this
 * moment. When no invoice can be chosen, a note is worked out with the empty list, so the two
 * agree on the reason.
 */
import type { DocumentRecord } from "../../../core/documents/document";
import { type InvoiceChoice, sameCurrency } from "../../../core/records/payments/invoiceChoices";
import type {
  PaymentEditState,
  PaymentFields,
  PaymentInvoiceRow,
} from "../../../core/records/payments/paymentEditView";
import { PaymentEditForm } from "../../../core/records/payments/paymentForm";
import {
  type AppliedInvoice,
  applicationLabel,
  type PaymentEditView,
} from "../../../core/records/payments/paymentView";
import { unconfirmedChange } from "../../../core/records/payments/unconfirmedChange";
import type { Decimal } from "../../../core/values/decimal";
import { Format } from "../../../core/values/format";
import { joinPresent } from "../../../core/values/text";
import type { AppModel } from "../../appModel";
import { openRecords } from "../../documents/openRecords";
import { changedAmounts, editorFrame } from "../editorState";
import type { PaymentEditModel } from "./paymentEditModel";

export function paymentEditState(app: AppModel, editor: PaymentEditModel): PaymentEditState | null {
  // Without a target there is nothing to show. With a target but no form, the payment is still
  // being read or couldn't be, and the frame appears without fields.
  const { target, form, confirmation } = editor;
  if (!target) return null;
  // The values fall through on empty strings too, so a payment without a number is still
  // identified by its ID.
  const number = form?.read.number || target.number || `Payment ID ${target.id}`;
  const frame = editorFrame(editor, {
    heading: "Edit payment",
    title: joinPresent([number, form?.read.customerName || target.customer], " · "),
    caption: "Fictional demo payment. Changes stay in Tessan on this device; nothing is sent to Zoho Books.",
    note: "Saved in Zoho Books by the Plandrel with one update of this payment. Tessan never records or deletes a payment, or changes its amount.",
    saveTitle: "Save in Zoho Books through the Plandrel · Ctrl+Enter",
    confirmation: confirmation && {
      amounts: changedAmounts(confirmation.changes, form?.read.currency ?? "", "Total applied"),
      warning: null,
      note: "Nothing is saved until you confirm. The payment itself and its amount stay as they are.",
      confirmLabel: "Confirm amounts and save",
      confirmTitle: "Save these applied amounts in Zoho Books · Ctrl+Enter",
    },
  });
  return { editor: "payment", ...frame, payment: form && paymentFields(app, editor, form) };
}

function paymentFields(app: AppModel, editor: PaymentEditModel, form: PaymentEditForm): PaymentFields {
  const { choices } = editor;
  // Only the added invoices need current balances, which asOwed fills in. The amounts in the rows
  // come from form.applied and stay as typed, such as "140" before a save and "140.00" after it.
  const { read, date, mode, reference, notes, added } = editor.asOwed(form);
  const { currency, amount, unusedAmount } = read;
  const price = (value: Decimal) => Format.price(value, currency);
  const row = (invoice: Omit<AppliedInvoice, "applied">, note: string, isAdded: boolean): PaymentInvoiceRow => ({
    invoiceID: invoice.invoiceID,
    label: applicationLabel(invoice),
    note,
    applied: form.applied.get(invoice.invoiceID) ?? "",
    isAdded,
  });
  // Null while the balance isn't known. A row then says "added", and a choice leaves this part out
  // of its title.
  const owes = ({ owed }: InvoiceChoice) => owed && `owes ${price(owed)}`;
  // These are the amounts as read, for example "Amount $300.00 · unused $100.00". The unused field
  // below follows the form instead: with 140 and 60 applied it is 300 − 200 = 100.
  const received = joinPresent([`Amount ${price(amount)}`, unusedAmount ? `unused ${price(unusedAmount)}` : ""], " · ");
  const unknown = whyUnknown(app, editor, read);
  return {
    date,
    mode,
    reference,
    notes,
    invoices: [
      ...read.applications.map(invoice => row(invoice, `was ${price(invoice.applied)}`, false)),
      ...added.map(invoice => row(invoice, owes(invoice) ?? "added", true)),
    ],
    unused: Format.price(PaymentEditForm.unused(form), currency),
    choices: choices.map(choice => ({
      value: choice.invoiceID,
      title: joinPresent([applicationLabel(choice), choice.date, owes(choice) ?? ""], " · "),
    })),
    choicesNote: choices.length === 0 ? (unknown ?? whyNoChoice(app, read)) : editor.invoicesProblem,
    isNoneOpen: choices.length === 0 && unknown === null,
    amounts: `${received}. The amount received isn't changed here.`,
  };
}

/** Why the customer's other open invoices can't be listed now. Null if they can. */
function whyUnknown(
  app: AppModel,
  { isReadingInvoices, invoicesProblem }: PaymentEditModel,
  payment: PaymentEditView,
): string | null {
  // The order matters: a reading under way comes before an earlier problem, and both come before
  // the marks that an uncertain save left on invoices.
  if (isReadingInvoices) return "Reading the invoices…";
  if (invoicesProblem) return invoicesProblem;
  return openInvoices(app, payment).some(invoice => unconfirmedChange(invoice))
    ? "A save may have changed this customer's invoices. Tessan reads them again before it offers them."
    : null;
}

function whyNoChoice(app: AppModel, payment: PaymentEditView): string {
  const { currency } = payment;
  // The currency is named only if the customer has an open invoice in another one. Saying that
  // there is no other open invoice would be untrue then.
  return openInvoices(app, payment).some(invoice => !sameCurrency(invoice.currency, currency))
    ? `This customer has no other open invoice in ${currency || "this payment's currency"}.`
    : "This customer has no other open invoice.";
}

function openInvoices({ documents }: AppModel, { customerID }: PaymentEditView): readonly DocumentRecord[] {
  return openRecords(documents.invoices).filter(invoice => invoice.customerID === customerID);
}
