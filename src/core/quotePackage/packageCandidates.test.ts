import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import type { DocumentRecord } from "../documents/document";
import { packageCandidates } from "./packageCandidates";

const quote = (id: string, changes: Partial<DocumentRecord> = {}) => documentOf("quotes", { id, ...changes });
const FIRST = quote("1", { status: "expired", date: "2026-01-01" });

test("a package offers the customer's other open quotes of the currency, newest first", () => {
  const quotes = [
    quote("2"),
    quote("3", { currency: "", status: "accepted" }),
    quote("4", { date: "2026-02-01" }),
    FIRST,
    quote("5", { customerID: "202" }),
    quote("6", { currency: "CAD" }),
    ...["declined", "expired", "invoiced"].map(status => quote(status, { status })),
  ];
  expect(packageCandidates(FIRST, quotes).map(({ id }) => id)).toEqual(["1", "4", "3", "2"]);
});

test.each([
  { what: "a quote without a customer", record: quote("1", { customerID: null }) },
  { what: "an invoice", record: documentOf("invoices") },
])("$what makes no package", ({ record }) => {
  expect(packageCandidates(record, [quote("2", { customerID: record.customerID })])).toEqual([]);
});
