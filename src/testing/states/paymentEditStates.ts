/*
 * Prepares panel states of the payment editor, and of an invoice with its payments, for tests of
 * the page. Records are changed before the service is created, and lost answers are set up before
 * the request they apply to. `PaymentEditing` then opens the editor, `apply` enters amounts by
 * invoice ID, and `stateOf` joins the panel with the editor's state.
 */
import { panelState } from "../../app/panel/panelState";
import { paymentEditState } from "../../app/records/payments/paymentEditState";
import type { JSONObject } from "../../core/values/json";
import { lookUp } from "../people/office";
import { annsPayment, PaymentEditing } from "../people/paymentEditing";
import { MemoryService } from "../service/memoryService";
import { READ_PAYMENT, SAVE_PAYMENT } from "../service/records/payments";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { BUILD } from "./panelStates";

const LONG_NAME = "Bartholomew-Alexander Featherstonehaugh & Daughters Custom Kitchens of Worthington, LLC";

/** Panel with the open payment editor. */
function stateOf({ app, editor }: PaymentEditing) {
  // The editor's state is added last, so it replaces an `editor` that the panel state may already
  // have.
  return { ...panelState(app, ...BUILD), editor: paymentEditState(app, editor) };
}

/** Editor of a payment for `count` invoices, with as many others to choose from. */
async function many(count: number): Promise<PaymentEditing> {
  const zoho = annsPayment();
  const documents = zoho.of(Documents);
  const long: JSONObject = { currency_code: "CAD", customer_name: LONG_NAME };
  // The first `count` invoices belong to the payment, and the rest are there to choose from. For
  // 14 the IDs are 600 to 627, with 600 to 613 paid. The day runs from 10 to 29 and then starts
  // over, so it keeps two digits and stays within January.
  const invoices = Array.from({ length: 2 * count }, (_, place) =>
    zohoDocument("invoices", `${600 + place}`, {
      ...{ ...long, total: 12_345.67, balance: 9_876.54, date: `2026-01-${10 + (place % 20)}` },
      ...(place === 0 && { invoice_number: "WORTHINGTON-SHOWROOM-2026-KITCHEN-AND-PANTRY-INV-000600" }),
    }),
  );
  documents.set("invoices", invoices);
  // The unused amount is what the invoices leave over, so the sums agree: for 14 invoices, 14 ×
  // 1,234.50 = 17,283 is applied and 82,717 of 100,000 is unused.
  documents.change("paymentsReceived", "901", {
    ...{ ...long, amount: 100_000, unused_amount: 100_000 - count * 1234.5 },
    reference_number: "Wire 8841-2207-19 of Featherstonehaugh & Daughters, second instalment",
    description: "Paid by the owner's brother, who asked for receipts by invoice.\nSee the e-mail of January 4.",
    invoices: invoices.slice(0, count).map(({ invoice_id, invoice_number, date, total }) => {
      // An invoice's `total` is called `invoice_amount` inside a payment.
      return { invoice_id, invoice_number, date, invoice_amount: total, amount_applied: 1234.5 };
    }),
  });
  return PaymentEditing.at(new MemoryService(zoho));
}

/** Every state of the payment editor, for tests of the page. */
export const PAYMENT_EDITORS = {
  opened: async () => stateOf(await PaymentEditing.at()),
  async moved() {
    const at = await PaymentEditing.at();
    at.apply({ 501: "140", 502: "60" });
    return stateOf(at);
  },
  async confirming() {
    const at = await PaymentEditing.at();
    at.apply({ 501: "140", 502: "60" });
    // Calls the editor's own `save` and takes the state at once, while `saved` waits for
    // `at.save()` to finish.
    at.editor.save();
    return stateOf(at);
  },
  async saved() {
    const at = await PaymentEditing.at();
    at.apply({ 502: "60" });
    await at.save();
    return stateOf(at);
  },
  async doubtful() {
    const at = await PaymentEditing.at();
    // The save has `landed` but its answer is dropped, so the editor can't know whether the
    // payment was changed.
    at.service.next(SAVE_PAYMENT, { answer: "dropped", landed: true });
    at.apply({ 502: "60" });
    await at.save();
    return stateOf(at);
  },
  async unread() {
    // `beside` leaves the opening to `at.open()`, so there is time to have the first read of the
    // payment dropped.
    const at = await PaymentEditing.beside();
    at.service.next(READ_PAYMENT, { answer: "dropped" });
    await at.open();
    return stateOf(at);
  },
  async unapplied() {
    const zoho = annsPayment();
    // The payment's invoices and the list of invoices are both emptied, so there is nothing
    // applied and nothing to choose.
    zoho.of(Documents).change("paymentsReceived", "901", { unused_amount: 300, invoices: [] });
    zoho.of(Documents).set("invoices", []);
    return stateOf(await PaymentEditing.at(new MemoryService(zoho)));
  },
  async blocked() {
    const zoho = annsPayment();
    zoho.of(Documents).change("paymentsReceived", "901", { retainerinvoice_id: "77" });
    return stateOf(await PaymentEditing.at(new MemoryService(zoho)));
  },
  async problem() {
    const at = await PaymentEditing.at();
    // One cent more than 300.
    at.apply({ 501: "300.01" });
    return stateOf(at);
  },
  long: async () => stateOf(await many(14)),
  /** Invoice with its own payment. Another payment has an unused amount. */
  async invoice() {
    const zoho = annsPayment();
    // The second payment of 40 is applied to invoice 502 in full, which is why its unused amount
    // is 0.
    const applied = { invoice_id: "502", invoice_number: "INV-502", amount_applied: 40 };
    const second = { amount: 40, unused_amount: 0, reference_number: "1042", invoices: [applied] };
    zoho.of(Documents).add("paymentsReceived", zohoDocument("paymentsReceived", "902", second));
    const { app } = await PaymentEditing.beside(new MemoryService(zoho));
    return panelState(await lookUp(app, "invoices", "502"), ...BUILD);
  },
} as const;
