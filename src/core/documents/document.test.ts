import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import { dec } from "../values/decimal";
import { DocumentDemoData } from "./demoDocuments";
import { Document, documentURL } from "./document";

test.each([
  {
    kind: "invoices",
    has: [
      "Invoice INV-001\nCustomer: Alder Lane Kitchens · Demo\nStatus: Draft\n",
      "Total: $1,134.00\nBalance: $567.00\n\n",
      "Line items:\n6 pcs × 30″ White Shaker Base Cabinet (B30_WS) at $189.00: $1,134.00\n\n",
    ],
  },
  { kind: "retainerInvoices", has: ["Line items:\nDeposit for kitchen project · Demo: $567.00\n"] },
  { kind: "packages", has: ["Sales order: SO-001\nQuantity: 6\n", "Tracking number: DEMO-TRACK-1\n"] },
  {
    kind: "paymentsReceived",
    has: ["Status: Received\n", "Amount received: $567.00\nUnused amount: $0.00\n", "invoices:\nINV-001: $567.00\n"],
  },
  { kind: "salesReturns", has: ["receipts:\nRR-001 · 2026-10-30\n1 × 30″ White Shaker Base Cabinet (B30_WS)\n"] },
] as const)("the copied text of $kind", ({ kind, has }) => {
  const [text] = DocumentDemoData.records(kind, 1000).map(Document.copySummary);
  for (const piece of has) expect(text).toContain(piece);
});

test("the copied text leaves out what a document doesn't have", () => {
  const bare = documentOf("quotes", { number: "", customer: "", date: "", status: "", currency: "US$" });
  expect(Document.copySummary({ ...bare, balance: bare.total })).toBe(
    "Quote ID 501\nStatus: No status\nTotal: 100.00 US$\n\nChecked: 1970-01-01T00:00:01Z",
  );
});

test("the copied text has a rate's decimals, the mode in words, and no balance that nobody owes", () => {
  const line = { id: "1", itemID: null, name: "Scribe", sku: "", description: "", unit: "ft" };
  const figures = { quantity: dec("8"), rate: dec("1.125"), total: dec("9") };
  const owed = { balance: dec("9"), total: dec("9"), lines: [{ ...line, ...figures }] };
  const text = Document.copySummary(documentOf("invoices", { status: "void", ...owed }));
  expect(text).toContain("Total: $9.00\n\nLine items:\n8 ft × Scribe at $1.125: $9.00");
  expect(Document.copySummary(documentOf("invoices", { status: "sent", ...owed }))).toContain("Balance due: $9.00");
  const payment = documentOf("paymentsReceived", { paymentMode: "banktransfer" });
  expect(Document.copySummary(payment)).toContain("Payment mode: Bank Transfer\n");
});

test.each([
  { kind: "quotes", id: "5", url: "https://books.zohocloud.ca/app/700#/quotes/5" },
  { kind: "salesReturns", id: "5", url: "https://inventory.zohocloud.ca/app/700#/salesreturns/5" },
  { kind: "invoices", id: "5?x", url: null },
] as const)("$kind $id has the page $url", ({ kind, id, url }) =>
  expect(documentURL("ca", "700", { kind, id })).toBe(url),
);
