import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import { DirectoryIndex } from "../directory/directoryIndex";
import { dec } from "../values/decimal";
import type { DocumentRecord } from "./document";
import { DOCUMENT_SEARCH, paymentsAppliedTo } from "./documentSearch";

const indexOf = (...records: readonly DocumentRecord[]) => DirectoryIndex.of(DOCUMENT_SEARCH, records);
const ids = (records: readonly DocumentRecord[]) => records.map(({ id }) => id).join("");

const INVOICE = documentOf("invoices", { id: "1", number: "INV-0042", date: "2025-03-01", status: "paid" });
const index = indexOf(
  INVOICE,
  documentOf("invoices", { id: "2", number: "INV-00420", date: "2026-01-05", status: "partially_paid" }),
  documentOf("invoices", { id: "3", number: "INV-00421", date: "2026-01-05", customer: "Café Müller" }),
  documentOf("packages", {
    id: "4",
    number: "PKG-7",
    date: "",
    salesOrderNumber: "SO-0009",
    trackingNumber: "1Z 99 A",
  }),
  documentOf("paymentsReceived", {
    id: "5",
    number: "8",
    date: "2024-01-01",
    invoiceNumbers: ["INV-0077", "INV-0078"],
    paymentMode: "banktransfer",
  }),
  documentOf("quotes", { id: "6", number: "QT-5", date: "2023-01-01", customer: "Đức & Łukasz" }),
);

test.each([
  { what: "the newest first", query: "", found: "321564" },
  { what: "an exact number before newer ones", query: "inv-0042", found: "132" },
  { what: "a number without its letters and zeros", query: "42", found: "132" },
  { what: "a number without its zeros", query: "INV-42", found: "1" },
  { what: "the customer's own number before newer ones", query: "smith 42", found: "12" },
  { what: "a number as a subject has it", query: "Re: Invoice INV-0042 from Ann's Cabinets", found: "1" },
  { what: "a number as a file has it", query: "INV-0042.pdf", found: "1" },
  { what: "no number with other letters", query: "so-42", found: "" },
  { what: "by customer and date", query: "muller 2026-01", found: "3" },
  { what: "by status", query: "paid", found: "21" },
  { what: "in one status only", query: "inv", group: "paid", found: "1" },
  { what: "a package by its tracking number", query: "1z99a", found: "4" },
  { what: "a package by its sales order", query: "SO-9", found: "4" },
  { what: "a customer whose letters nobody has", query: "lukasz duc", found: "6" },
  { what: "a payment by Zoho's word for its mode", query: "banktransfer", found: "5" },
  { what: "a payment by its mode in people's words", query: "Bank Transfer", found: "5" },
  { what: "a payment by its invoice", query: "INV-0078", found: "5" },
  { what: "a payment by its invoice's number without its zeros", query: "inv-78", found: "5" },
  { what: "a payment by its invoice and its mode", query: "transfer inv-078", found: "5" },
])("finds $what", ({ query, group, found }) => expect(ids(index.search(query, 100, group))).toBe(found));

test("all of the customer who was typed come before those of one whose name only has the words, the newest first", () => {
  const invoice = (id: string, customer: string, date: string) => documentOf("invoices", { id, customer, date });
  const invoices = indexOf(
    invoice("1", "Smith Constr. LLC", "2025-01-01"),
    invoice("2", "Smith Construction LLC", "2026-01-02"),
    invoice("3", "Smith Constr. LLC", "2025-06-01"),
  );
  expect(ids(invoices.search("smith constr. llc", 2))).toBe("31");
});

test("a long list that was pasted into the wrong field takes no more looks than a short one", () => {
  const list = (lines: number) => Array.from({ length: lines }, (_, place) => `W${place}`).join("\n");
  const looks = (lines: number) => DOCUMENT_SEARCH.ranks(list(lines)).length;
  expect(looks(3_000)).toBeLessThan(looks(3));
});

test("a record that was read since is found as it is now, in its place, and once", () => {
  const later = index
    .with([{ ...INVOICE, status: "void", date: "2026-02-01" }])
    .with([documentOf("invoices", { id: "6", date: "2026-01-06" })]);
  expect(ids(later.search("", 3))).toBe("163");
  expect(ids(later.search("", 100, "paid"))).toBe("");
  expect(later.count).toBe(6);
  expect(later.groups).toContain("void");
});

test("an invoice's payments are known by its number until they are read, and then by what they apply to it", () => {
  const payment = (id: string, changes: Partial<DocumentRecord>) => documentOf("paymentsReceived", { id, ...changes });
  const applied = (id: string, amount: string) => [{ id, number: "", date: "", amount: dec(amount), total: null }];
  const payments = indexOf(
    payment("1", { invoiceNumbers: ["INV-7", "INV-0042"] }),
    payment("2", { invoiceNumbers: ["INV-00420", "INV 0042"] }),
    payment("3", { applications: applied("1", "50"), date: "2026-06-01" }),
    payment("4", { applications: applied("1", "0"), invoiceNumbers: ["INV-0042"] }),
    payment("5", { applications: applied("11", "50") }),
  );
  expect(ids(paymentsAppliedTo(INVOICE, payments))).toBe("31");
});
