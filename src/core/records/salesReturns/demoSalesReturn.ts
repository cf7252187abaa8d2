import type { DocumentLine, DocumentRecord } from "../../documents/document";
import { Decimal } from "../../values/decimal";
import { trim } from "../../values/text";
import { returnedQuantity, type SalesReturnInput } from "./salesReturnInput";
import {
  type ReturnReceipt,
  receiptQuantity,
  type SalesReturnEditView,
  type SalesReturnLine,
  salesReturnLineAmount,
} from "./salesReturnView";

/**
 * Converts a demo return for editing, because the demo has no service to load from. `rateOf` finds rates that are
 * missing in the document.
 */
export function salesReturnViewFromDocument(
  document: DocumentRecord,
  rateOf: (line: DocumentLine) => Decimal | null,
): SalesReturnEditView {
  const { id, number, date, status, currency } = document;
  const lines = document.lines.map(line => ({
    lineID: line.id,
    itemID: line.itemID ?? "",
    sku: line.sku,
    name: line.name,
    rate: line.rate ?? rateOf(line) ?? Decimal.zero,
    quantity: line.quantity ?? Decimal.zero,
    notReceived: Decimal.zero,
  }));
  return {
    id,
    number,
    date,
    status,
    currency,
    lines,
    unread: [],
    reason: document.notes,
    customerName: document.customer,
    version: null,
    blocked: null,
    receiptsBlocked: null,
    receiptsAllowed: true,
    receipts: (document.receipts ?? []).map(receipt => ({
      ...receipt,
      unread: [],
      lines: receipt.lines.map(line => ({
        lineID: lineReceived(lines, line),
        quantity: line.quantity ?? Decimal.zero,
      })),
    })),
  };
}

/** Returns the sales return with the user's changes. Used only in the demo, where no service saves them. */
export function salesReturnAfterDemo(read: SalesReturnEditView, input: SalesReturnInput): SalesReturnEditView {
  const { number, date, reason } = input;
  return {
    ...read,
    number,
    date,
    reason,
    lines: read.lines.map(line => ({ ...line, quantity: returnedQuantity(input, line) })),
    receipts: input.receipts ?? read.receipts,
  };
}

/** Updates the displayed return after a save, without waiting for a sync. */
export function documentWithSalesReturn(
  document: DocumentRecord,
  saved: SalesReturnEditView,
  fetchedAt: number,
): DocumentRecord {
  const lines = saved.lines.map(line => documentLine(document, line));
  return {
    ...document,
    number: trim(saved.number) || document.number,
    date: trim(saved.date) || document.date,
    status: saved.status.toLowerCase() || document.status,
    notes: saved.unread.includes("reason") ? document.notes : trim(saved.reason),
    lines,
    receipts: saved.receipts.map(({ unread: _, ...receipt }) => ({
      ...receipt,
      date: trim(receipt.date),
      lines: receivedLines(lines, receipt),
    })),
    fetchedAt,
    isDetail: true,
  };
}

/**
 * Finds the line of the sales return that matches a line of a goods receipt, and returns its ID. If no ID matches, the
 * SKUs are compared.
 */
function lineReceived(lines: readonly SalesReturnLine[], { id, sku }: DocumentLine): string {
  if (sku === "" || lines.some(({ lineID }) => lineID === id)) return id;
  return lines.find(line => line.sku === sku)?.lineID ?? id;
}

function documentLine({ lines }: DocumentRecord, line: SalesReturnLine): DocumentLine {
  const { lineID: id, itemID, sku, name, quantity } = line;
  const before = lines.find(each => each.id === id) ?? { description: "", unit: "", rate: null, total: null };
  const total = before.total && salesReturnLineAmount(line, quantity);
  return { ...before, ...{ id, sku, name, quantity, total }, itemID: itemID || null };
}

function receivedLines(lines: readonly DocumentLine[], receipt: Pick<ReturnReceipt, "lines">): readonly DocumentLine[] {
  return lines
    .map(line => ({ ...line, quantity: receiptQuantity(receipt, line.id) }))
    .filter(({ quantity }) => !quantity.isZero());
}
