/*
 * Checks how a payment answer is turned into the view for editing: which faulty fields make the
 * whole result null, what explains a block, and how repeated invoices are merged.
 */
import { expect, test } from "vitest";
import { paymentAnswer, paymentOf } from "../../../testing/records/payments";
import { dec } from "../../values/decimal";
import { paymentEditView } from "./paymentView";

test.each([
  { kind: "invoice" },
  { id: "12a" },
  { id: "1".repeat(31) },
  { amount: "much" },
  { editable: "true" },
  { applications: null },
  { applications: [{ invoiceId: "1", applied: 5 }, { invoiceId: "2" }] },
])("a payment with %o is refused whole", changes => expect(paymentEditView(paymentAnswer(changes))).toBeNull());

test("one that can't be changed always says why", () => {
  expect(paymentOf({ editable: false }).blocked).toBe("This payment can't be edited now.");
  // A reason in the answer wins over the standard sentence, without its outer spaces.
  expect(paymentOf({ editable: false, blocked: " It has refunds. " }).blocked).toBe("It has refunds.");
});

test("an invoice that was paid in two parts has one amount, so that no part is lost with a save", () => {
  const part = { invoiceId: 7, invoiceNumber: "INV-7", applied: "60.10" };
  // IDs and amounts are read from numbers and texts alike. Invoice 7 keeps its first place, with
  // 60.10 + 60.10 = 120.2.
  expect(paymentOf({ applications: [part, { invoiceId: "8", applied: 1 }, part] }).applications).toEqual([
    { invoiceID: "7", invoiceNumber: "INV-7", applied: dec("120.2") },
    { invoiceID: "8", invoiceNumber: "", applied: dec("1") },
  ]);
});
