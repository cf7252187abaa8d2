/*
 * Checks that demo documents become editable records and that saved records can be written back
 * into documents. The first demo document of each kind is converted and compared with what the
 * editor should show. Records are then laid over a document and read again, to compare both ends
 * of the round trip. The other cases cover fields that a save leaves out and the list of
 * salespeople gathered from documents.
 */
import { expect, test } from "vitest";
import { documentOf } from "../../../testing/records/documents";
import { recordOf } from "../../../testing/records/records";
import { DocumentDemoData } from "../../documents/demoDocuments";
import { DocumentKind } from "../../documents/documentKind";
import { dec } from "../../values/decimal";
import { RecordKind } from "../recordKind";
import { documentWithRecord, recordFromDocument } from "./demoRecords";
import { RecordSalesperson } from "./recordSalesperson";

test("the demo's documents can be edited as the service's records can", () => {
  // The results keep the order of `DocumentKind.allCases`, so the expected list below depends on
  // it. Null stands for a kind that the record editor doesn't support.
  const records = DocumentKind.allCases.map(kind => {
    const [document] = DocumentDemoData.records(kind, 0);
    return document && recordFromDocument(document);
  });
  const item = { lineID: "601", sku: "B30_WS", quantity: dec("6"), rate: dec("189"), total: dec("1134") };
  const money = { subtotal: dec("1134"), total: dec("1134") };
  // A line of a retainer invoice has only an amount, which becomes a quantity of 1 at that rate.
  const deposit = { sku: "", quantity: dec("1"), rate: dec("567"), total: dec("567") };
  expect(records).toMatchObject([
    {
      kind: "quote",
      dueDate: "2026-11-30",
      salesperson: { name: "Sam Sample" },
      lines: [item],
      ...money,
      balance: null,
    },
    { kind: "retainerInvoice", lines: [deposit], balance: dec("567"), charges: null },
    { kind: "salesOrder", dueDate: "", lines: [item] },
    { kind: "invoice", dueDate: "2026-11-15", lines: [item], ...money, balance: dec("567") },
    null,
    { kind: "creditNote", dueDate: "", balance: dec("567") },
    null,
    null,
  ]);
});

test("a saved record can be opened again as it was saved", () => {
  const section = { lineId: "demo-1", category: "subtotal", name: "Uppers", description: "" };
  // The exact product is 2 × 12.3456 = 24.6912. The given total of 24.69 has to come back as it
  // is, and the rate must keep its four decimals.
  const item = {
    ...section,
    category: null,
    lineId: "demo-2",
    itemId: "4001",
    sku: "B15",
    quantity: 2,
    rate: 12.3456,
    total: 24.69,
  };
  const changes = {
    lines: [section, item],
    dueDate: "2026-02-05",
    notes: "Call",
    salesperson: { id: 7, name: "Dana" },
  };
  // A credit note has no document field for `dueDate`, so a date there would be lost on the way.
  // It is left empty for that kind.
  for (const kind of ["quote", "salesOrder", "invoice", "creditNote"] as const) {
    // The customer is taken out of `record` because it is checked on the document instead.
    const { customerName, customerID, ...record } = recordOf(kind, {
      ...{ ...changes, dueDate: kind === "creditNote" ? "" : changes.dueDate },
      balance: kind === "invoice" || kind === "creditNote" ? 24.69 : undefined,
    });
    const before = documentOf(RecordKind.documentKind(kind));
    const document = documentWithRecord(before, { customerName, customerID, ...record }, 2000);
    expect(document).toMatchObject({
      isDetail: true,
      fetchedAt: 2000,
      status: before.status,
      customer: before.customer,
    });
    expect(recordFromDocument(document)).toMatchObject(record);
  }
});

test("what a save doesn't tell stays in the panel", () => {
  const told = { notes: "Second floor", expiryDate: "2026-02-05", salesperson: "Sam", salespersonID: "6" };
  const before = documentOf("quotes", { ...told, balance: dec("5") });
  // Undefined means that the answer didn't mention the field, so the document's value must stay.
  // The balance stays too, although it was never mentioned, because a quote's balance isn't
  // written.
  const missing = { salesperson: undefined, notes: undefined, dueDate: undefined };
  const saved = recordOf("quote", { number: "", currency: "", date: "", ...missing });
  const { number, currency, date, balance } = before;
  const kept = { ...told, number, currency, date, balance };
  expect(documentWithRecord(before, saved, 0)).toMatchObject(kept);
  // Null, unlike undefined, says that nobody is set, so both the name and the ID are cleared.
  const unsold = documentWithRecord(before, recordOf("quote", { salesperson: null }), 0);
  expect(unsold).toMatchObject({ salesperson: null, salespersonID: null });
});

test("everybody who sold something is named once", () => {
  const sold = (salesperson: string | null, salespersonID: string | null = null) =>
    documentOf("quotes", { salesperson, salespersonID });
  // Two entries with ID 7 become one person, and so do two spellings that differ only in case. The
  // first name found is kept each time.
  const people = RecordSalesperson.named([
    sold("Sam", "7"),
    sold(null),
    sold("dana"),
    sold("Dana"),
    sold("Sam S.", "7"),
  ]);
  expect(people).toMatchObject([{ name: "dana" }, { id: "7", name: "Sam" }]);
  // "dana" came without an ID, so this checks that she still gets one that can be chosen.
  expect(people.every(({ id }) => RecordSalesperson.isID(id))).toBe(true);
});
