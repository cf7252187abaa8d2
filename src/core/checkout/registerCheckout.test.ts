import { expect, test } from "vitest";
import { checkoutOf } from "../../testing/records/checkouts";
import { Decimal, dec } from "../values/decimal";
import { checkoutProgress, registerSteps } from "./checkoutSteps";
import { RegisterCheckout } from "./registerCheckout";

test.each([
  {
    what: "a state that is new",
    row: { state: "refunded", canCheck: true, canCancel: true },
    read: { state: "unknown", stateTitle: "Unknown", canCheck: false, canCancel: false },
  },
  { what: "its title", row: { state: "refunded", stateTitle: "Refunded" }, read: { stateTitle: "Refunded" } },
  { what: "a currency in small letters", row: { currency: "cad" }, read: { currency: "CAD" } },
  { what: "no currency", row: { currency: null }, read: { currency: "USD" } },
  { what: "steps that are a list", row: { steps: [true] }, read: { paid: false, ordered: false } },
  {
    what: "figures and flags as texts",
    row: { charge: "12.50", mine: "TRUE" },
    read: { charge: dec("12.5"), mine: true },
  },
  { what: "an invoice's", row: { kind: "invoice", quoteId: "" }, read: { kind: "invoice", quoteID: null } },
  {
    what: "a payment",
    row: { payment: { amount: 5, receipt: 7 } },
    read: { payment: { amount: Decimal.of(5), tender: "", receipt: "7", date: "" } },
  },
])("a checkout is read with $what", ({ row, read }) => expect(checkoutOf(row)).toMatchObject(read));

test.each([{ id: " " }, { id: "c".repeat(65) }, { charge: null }, { charge: "much" }])("%j can't be read", row => {
  expect(() => checkoutOf(row)).toThrow("a checkout Tessan could not read");
});

test("a checkout with a currency and a time that don't exist can still be drawn and collected", () => {
  const checkout = checkoutOf({ currency: "US", createdAt: "yesterday", state: "awaiting_payment" });
  expect(registerSteps(checkout)[1]).toBe("Find invoice QX-7 and check the total is 189.00 US.");
  expect(RegisterCheckout.isOpen(checkout)).toBe(true);
});

test.each([{ registerInvoice: null }, { state: "recording" }, { state: "preparing" }])(
  "nobody is sent to Register with %j",
  row => expect(registerSteps(checkoutOf(row))).toEqual([]),
);

const SOLD = { state: "completed", steps: { paid: true, ordered: true, invoicePaid: true }, salesOrderNumber: "SO-1" };

test.each([
  {
    row: { charge: 0 },
    rows: [
      "○ Covered by retainers already paid",
      "○ Quote accepted & pickup sales order made",
      "○ Invoice paid in Zoho",
    ],
  },
  {
    row: { ...SOLD, deal: "pending" },
    rows: [
      "✓ Square payment confirmed",
      "✓ Quote accepted & pickup sales order made (SO-1)",
      "✓ Invoice paid in Zoho",
      "○ CRM deal marked Closed Won",
    ],
  },
  { row: { ...SOLD, deal: "failed" }, last: "○ CRM deal not updated: check it in Zoho CRM" },
  { row: { ...SOLD, deal: "not_linked" }, last: "✓ No CRM deal linked to the quote" },
  {
    row: { ...SOLD, kind: "invoice", invoiceNumber: "INV-1" },
    rows: ["✓ Square payment confirmed", "✓ Invoice paid in Zoho (INV-1)"],
  },
])("progress of $row", ({ row, rows, last }) => {
  const progress = checkoutProgress(checkoutOf(row)).map(({ title, done }) => `${done ? "✓" : "○"} ${title}`);
  if (rows) expect(progress).toEqual(rows);
  else expect(progress.at(-1)).toBe(last);
});
