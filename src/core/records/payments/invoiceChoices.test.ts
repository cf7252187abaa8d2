/*
 * Checks the matching of payments and open invoices from both sides: the invoices a payment can go
 * to, and the payments an invoice can use. Customer, currency and remaining balance have to fit,
 * and records with an unconfirmed change are left out on either side.
 */
import { expect, test } from "vitest";
import { documentOf } from "../../../testing/records/documents";
import { paymentOf } from "../../../testing/records/payments";
import type { DocumentRecord } from "../../documents/document";
import { dec } from "../../values/decimal";
import { invoicePaymentsAvailable, paymentInvoiceChoices } from "./invoiceChoices";
import { markUnconfirmed } from "./unconfirmedChange";

const invoice = (changes: Partial<DocumentRecord>) => documentOf("invoices", { balance: dec("10"), ...changes });
const payment = (changes: Partial<DocumentRecord>) => documentOf("paymentsReceived", { balance: dec("5"), ...changes });

test("a payment can go to the customer's other open invoices, newest first", () => {
  // These fit although one writes its currency as "usd" and another is overdue.
  const open = [
    invoice({ id: "7", number: "INV-7" }),
    invoice({ id: "8", number: "INV-8", currency: "usd" }),
    invoice({ id: "6", number: "INV-6", date: "2026-02-01", status: "overdue" }),
  ];
  // Each of these has one trait that rules it out. The changes are spread last, so the first keeps
  // the ID "1" and the rest get "11" to "18".
  const others = [
    { id: "1" },
    { customerID: "202" },
    { customerID: null },
    { currency: "CAD" },
    { currency: "" },
    { status: "void" },
    { status: "Draft" },
    { balance: dec("0") },
    { balance: null },
  ].map((changes, place) => invoice({ id: `1${place}`, ...changes }));
  const choices = paymentInvoiceChoices(paymentOf(), [...open, ...others, markUnconfirmed(invoice({ id: "9" }))]);
  // Invoice 6 leads because of its date. Invoice 8 comes before 7 although it was passed after it.
  expect(choices.map(({ invoiceID }) => invoiceID)).toEqual(["6", "8", "7"]);
  // A payment without a customer or currency matches nothing, not even the invoices above that
  // lack the same value.
  for (const unknown of [{ customerId: "" }, { currency: "" }]) {
    expect(paymentInvoiceChoices(paymentOf(unknown), [...open, ...others])).toEqual([]);
  }
});

test("an open invoice is offered what its customer has left", () => {
  const left = payment({ id: "901" });
  const deposit = payment({ id: "900", isLocked: true }); // Locked payments stay in the list, because the user might think that a missing deposit was used.
  const applied = payment({ id: "902" });
  const others = [{ balance: dec("0") }, { customerID: "202" }, { currency: "CAD" }, { currency: "" }].map(payment);
  const payments = [applied, left, deposit, ...others, markUnconfirmed(payment({ id: "903" }))];
  // `applied` still has a balance of 5 but is left out, because the third argument lists it as
  // used on this invoice.
  expect(invoicePaymentsAvailable(invoice({}), payments, [applied], "USD")).toEqual([left, deposit]);
  // A paid status closes the invoice even with a balance of 10, and so does a balance of 0 without
  // that status.
  for (const closed of [invoice({ status: "paid" }), invoice({ balance: dec("0") }), markUnconfirmed(invoice({}))]) {
    expect(invoicePaymentsAvailable(closed, payments, [], "USD")).toEqual([]);
  }
  // Payments without a known currency count as foreign.
  const canadian = invoicePaymentsAvailable(invoice({ currency: "CAD" }), payments, [], "USD");
  // The payment without a currency wasn't offered to the USD invoice above, but it is offered to
  // this one.
  expect(canadian.map(({ currency }) => currency)).toEqual(["", "CAD"]);
});
