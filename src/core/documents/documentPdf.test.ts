import { PDFDocument } from "pdf-lib";
import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import { company } from "../../testing/service/company/company";
import { MemoryService } from "../../testing/service/memoryService";
import { drivenClient } from "../../testing/service/plandrelClient";
import { zohoAt, zohoThrough } from "../../testing/service/zohoSource";
import { PDF_KINDS } from "./documentKind";
import { documentPdf, pdfFileName } from "./documentPdf";
import { readDocuments } from "./documentReads";

const zoho = company();

test.each(PDF_KINDS)("the newest of the %s comes as a PDF", async kind => {
  const source = zohoAt(new MemoryService(zoho));
  const [newest] = await readDocuments(source, kind);
  const pdf = await PDFDocument.load(await documentPdf(source, kind, newest?.id ?? ""));
  expect(pdf.getPageCount()).toBeGreaterThan(kind === "quotes" ? 1 : 0);
});

const AS_PDF = { "Content-Type": "application/pdf" };

test.each([
  { answer: { zoho: { status: 200, body: { code: 0 } } }, said: "Zoho didn't send a PDF for this sales order." },
  { answer: { zoho: { status: 404, body: { code: 5, message: "Gone." } } }, said: "Zoho: Gone. (HTTP 404, code 5)." },
  { answer: "", headers: AS_PDF, said: "Zoho didn't send a readable PDF. Try again in a moment." },
])("no PDF is shown: $said", async ({ answer, headers, said }) => {
  const { client, service } = drivenClient();
  service.answer(200, answer, headers);
  await expect(documentPdf(zohoThrough(client), "salesOrders", "501")).rejects.toThrow(said);
  expect(service.requests).toHaveLength(1);
});

test.each([
  { kind: "packages", id: "501", said: "Tessan shows the PDF of quotes, invoices, retainer invoices" },
  { kind: "quotes", id: "501/email", said: "Invalid Zoho record or organization ID." },
] as const)("no PDF is asked for: $said", async ({ kind, id, said }) => {
  const { client, service } = drivenClient();
  await expect(documentPdf(zohoThrough(client), kind, id)).rejects.toThrow(said);
  expect(service.requests).toEqual([]);
});

test.each([
  { number: "INV-00042", name: "Invoice INV-00042.pdf" },
  { number: "..\\INV/2026:7", name: "Invoice ..-INV-2026-7.pdf" },
  { number: "", name: "Invoice ID 501.pdf" },
])("the PDF of $number is the file $name", ({ number, name }) =>
  expect(pdfFileName(documentOf("invoices", { number }))).toBe(name),
);
