import { Document, type DocumentLine, type DocumentRecord, lineTitle } from "../../core/documents/document";
import { DocumentKind } from "../../core/documents/documentKind";
import { paymentModeTitle } from "../../core/documents/paymentMode";
import type { Decimal } from "../../core/values/decimal";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import { labelled, type RecordTexts } from "./recordTexts";

const TOTAL_LABELS: Partial<Record<DocumentKind, string>> = {
  creditNotes: "Credit total",
  paymentsReceived: "Amount received",
};

export const DOCUMENT_TEXTS: RecordTexts<DocumentRecord> = {
  row: record => ({
    title: Document.displayNumber(record),
    subtitle: record.customer || "Customer not provided",
    info: joinPresent([record.date, Document.statusLabel(record), amount(record)], " · "),
  }),
  detailTitle: record => `${DocumentKind.singular(record.kind)} ${Document.displayNumber(record)}`,
  detail: record => [
    `Customer: ${record.customer || "not provided"}`,
    `Status: ${Document.statusLabel(record)}`,
    ...labelled("Date", record.date),
    ...labelled("Due date", record.dueDate),
    ...labelled("Expiry date", record.expiryDate),
    ...labelled("Reference", record.reference),
    ...labelled("Sales order", record.salesOrderNumber),
    ...labelled("Payment mode", paymentModeTitle(record.paymentMode ?? "")),
    ...amounts(record),
    ...(record.applications ?? []).map(applied => {
      return `Applied to ${applied.number || "an invoice"}: ${Document.formattedAmount(record, applied.amount)}`;
    }),
    ...lines(record),
  ],
};

function amount(record: DocumentRecord): string {
  const { kind, quantity, salesOrderNumber, total } = record;
  if (kind === "packages") return quantity ? `Qty ${Format.quantity(quantity)}` : "";
  if (kind === "salesReturns") return salesOrderNumber && `Sales order ${salesOrderNumber}`;
  return money(record, total);
}

function amounts(record: DocumentRecord): readonly string[] {
  const { kind, quantity, receipts, total, balance } = record;
  if (kind === "packages") return [`Quantity: ${Format.quantity(quantity, "not provided")}`];
  if (kind === "salesReturns") return [`Return receipts: ${receipts?.length ?? "not loaded yet"}`];
  const balanceLabel = Document.balanceLabel(record);
  return [
    `${TOTAL_LABELS[kind] ?? "Total"}: ${Document.formattedAmount(record, total)}`,
    ...(balanceLabel ? [`${balanceLabel}: ${Document.formattedAmount(record, balance)}`] : []),
  ];
}

function lines(record: DocumentRecord): readonly string[] {
  if (record.lines.length > 0) return record.lines.map((line, place) => `Line ${place + 1}: ${lineText(record, line)}`);
  if (record.kind === "paymentsReceived") return [];
  return [record.isDetail ? "No line items" : "Line items not loaded yet"];
}

function lineText(record: DocumentRecord, line: DocumentLine): string {
  if (line.category) return `${lineTitle(line)} (${line.category === "header" ? "heading" : "subtotal"})`;
  const { sku, name, quantity, unit, rate, total } = line;
  const parts = [
    joinPresent([sku, name], " "),
    quantity ? joinPresent([`Qty ${Format.quantity(quantity)}`, unit], " ") : "",
    rate ? `Rate ${Document.formattedRate(record, rate)}` : "",
    total ? `Total ${money(record, total)}` : "",
  ];
  return joinPresent(parts, " · ");
}

/** Formats an amount of the record. Empty if `figure` is null. */
function money(record: DocumentRecord, figure: Decimal | null): string {
  return figure ? Document.formattedAmount(record, figure) : "";
}
