/*
 * Checks how edited amounts become changes to confirm, deltas per invoice and new invoice
 * statuses. The first test types into the real form, so the texts pass through `checkedPayment`
 * before `appliedChanges` and `appliedDeltas` compare them with the loaded payment. The second
 * applies one delta to one invoice and expects null where no result can be derived.
 */
import { expect, test } from "vitest";
import { documentOf } from "../../../testing/records/documents";
import { paymentOf } from "../../../testing/records/payments";
import { dec } from "../../values/decimal";
import { appliedChanges, appliedDeltas } from "./paymentChanges";
import { checkedPayment, PaymentEditForm } from "./paymentForm";
import { invoiceWithApplied } from "./shownPayment";
import { markUnconfirmed } from "./unconfirmedChange";

// Invoice 1 drops from 200 to 0 and invoice 3 gets 199.99, while the remaining 50 stays put. The
// total only falls from 250 to 249.99, so it alone would hide the move.
test("moving money between invoices is confirmed invoice by invoice", () => {
  const payment = paymentOf();
  const lowered = PaymentEditForm.typeApplied(PaymentEditForm.of(payment), "1", "0");
  const added = { invoiceID: "3", invoiceNumber: "INV-3", date: "", currency: "USD", owed: null };
  const { input } = checkedPayment(
    PaymentEditForm.typeApplied(PaymentEditForm.addInvoice(lowered, added), "3", "199.99"),
  );
  if (!input) throw new Error("The form can't be read.");
  expect(appliedChanges(payment, input, new Map([["3", "INV-3"]]))).toEqual({
    changes: [
      { label: "INV-1", old: dec("200"), new: dec("0") },
      { label: "INV-3 (added)", old: null, new: dec("199.99") },
    ],
    ...{ oldTotal: dec("250"), newTotal: dec("249.99") },
  });
  // Spreading the map also checks its order: invoices already on the payment first, then added
  // ones.
  const deltas = [...appliedDeltas(payment, input)];
  expect(deltas).toEqual([
    ["1", dec("-200")],
    ["3", dec("199.99")],
  ]);
  expect(appliedDeltas(payment, paymentOf()).size).toBe(0);
});

// A due date of 2026-01-31 is past on 2026-02-01, but one of 2026-02-01 isn't. The impossible rows
// leave 20 - 21 = -1 and 20 + 81 = 101, outside 0 to 100.
test.each([
  { status: "sent", balance: "100", more: "100", now: ["paid", "0"] },
  { status: "sent", balance: "100", more: "40", now: ["partially_paid", "60"] },
  { status: "overdue", balance: "100", more: "40", now: ["overdue", "60"] },
  { status: "paid", balance: "0", more: "-40", dueDate: "2026-01-31", now: ["overdue", "40"] },
  { status: "sent", balance: "100", more: "40", dueDate: "2026-02-01", now: ["partially_paid", "60"] },
  { status: "paid", balance: "0", more: "-100", now: ["sent", "100"] },
  { status: "overdue", balance: "90", more: "-10", now: ["overdue", "100"] },
  // Impossible balances: the invoice must have changed since it was loaded.
  { status: "sent", balance: "20", more: "21", now: null },
  { status: "sent", balance: "20", more: "-81", now: null },
  { status: "sent", balance: null, more: "5", now: null },
])(
  "an invoice of 100 that was $status and owed $balance is $now with $more more",
  ({ balance, status, more, now, dueDate = "" }) => {
    const invoice = documentOf("invoices", { status, dueDate, balance: balance === null ? null : dec(balance) });
    const paid = invoiceWithApplied(invoice, dec(more), "2026-02-01");
    // `paid &&` passes null through, so that rows expecting null compare directly.
    expect(paid && [paid.status, String(paid.balance)]).toEqual(now);
    expect(invoiceWithApplied(markUnconfirmed(invoice), dec(more), "2026-02-01")).toBeNull();
  },
);
