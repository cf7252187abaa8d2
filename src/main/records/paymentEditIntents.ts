/*
 * Turns the page's payment requests into calls on the payment editor, checking argument types
 * before the editor sees them.
 */
import type { PaymentEditModel } from "../../app/records/payments/paymentEditModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { PaymentEditIntents } from "../../core/records/payments/paymentEditView";
import { withText, withTexts } from "../bridge/arguments";

export function paymentEditIntents(editor: PaymentEditModel): IntentTable<PaymentEditIntents> {
  return {
    updatePaymentEdit: withTexts((field, text) => editor.update(field, text)),
    addPaymentInvoice: withText(invoiceID => editor.addInvoice(invoiceID)),
    removePaymentInvoice: withText(invoiceID => editor.removeInvoice(invoiceID)),
    editInvoicePayment: (paymentID, addingInvoiceID) => {
      if (typeof paymentID !== "string") return;
      // Null is a valid value here and is passed on, whereas a missing argument or a number makes
      // the whole request do nothing.
      if (addingInvoiceID === null || typeof addingInvoiceID === "string") editor.openFor(paymentID, addingInvoiceID);
    },
  };
}
