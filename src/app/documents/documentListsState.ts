/*
 * Turns a document's line items, applied invoices and receipts into rows for its details pane. The
 * three exported functions each build their rows from the record that is passed in, then hand them
 * to `listOf`, which chooses the text for an empty list. Line items also need the catalog, which
 * supplies the matching item and its stock. Nothing is kept between calls, so a changed record,
 * catalog or refresh state shows up when the caller builds the list again.
 */
import { documentShowsLineStock, lineStockState } from "../../core/catalog/lineStock";
import { Document, type DocumentLine, type DocumentRecord, lineTitle } from "../../core/documents/document";
import type { DetailList, LineRow, RelatedRow } from "../../core/documents/documentsView";
import type { Decimal } from "../../core/values/decimal";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { CatalogModel } from "../catalog/catalogModel";
import { clock } from "../http/runtime";

/** Texts shown in place of an empty list in a document's details. */
interface Reasons {
  readonly none: string;
  readonly reading: string;
  readonly unread: string;
}

const NO_LINES: Reasons = {
  none: "No line items were returned.",
  reading: "Loading line items…",
  unread: "Select or refresh this record to load its line items.",
};
const NO_INVOICES: Reasons = {
  none: "This payment isn't applied to any invoice.",
  reading: "Loading its invoices…",
  unread: "Select or refresh this payment to load the invoices it's applied to.",
};
const NO_RECEIPTS: Reasons = {
  none: "Nothing has been received back for this return yet.",
  reading: "Loading its receipts…",
  unread: "Select or refresh this return to load its receipts.",
};

export function documentLines(
  catalog: CatalogModel,
  record: DocumentRecord,
  isRefreshing: boolean,
): DetailList<LineRow> {
  const rows = record.lines.map(line => lineRow(catalog, record, line));
  return listOf(rows, NO_LINES, record, isRefreshing);
}

export function appliedInvoices(payment: DocumentRecord, isRefreshing: boolean): DetailList<RelatedRow> {
  // The position is the key, because a number can be empty or occur twice. A missing list counts
  // as an empty one, so `listOf` still gives a reason.
  const rows = (payment.applications ?? []).map(({ number, date, amount, total }, place) => ({
    key: String(place),
    title: number || "Invoice",
    trailing: `Applied ${Document.formattedAmount(payment, amount)}`,
    details: [joinPresent([date, total ? `Invoice total ${Document.formattedAmount(payment, total)}` : ""], " · ")],
  }));
  return listOf(rows, NO_INVOICES, payment, isRefreshing);
}

export function returnReceipts(record: DocumentRecord, isRefreshing: boolean): DetailList<RelatedRow> {
  // `filter(Boolean)` drops empty notes, which would otherwise become a blank row of details.
  const rows = (record.receipts ?? []).map(({ number, date, lines, notes }, place) => ({
    key: String(place),
    title: number || "Receipt",
    trailing: date,
    details: [...lines.map(Document.receiptLine), notes].filter(Boolean),
  }));
  return listOf(rows, NO_RECEIPTS, record, isRefreshing);
}

/**
 * Rows win over any reason. Without rows, "none" may be claimed only if the full details have been
 * read (`isDetail`). Until then the text says that they are loading or how to load them.
 */
function listOf<Row>(rows: Row[], why: Reasons, { isDetail }: DocumentRecord, isRefreshing: boolean): DetailList<Row> {
  if (rows.length > 0) return { rows, empty: null };
  if (isDetail) return { rows, empty: why.none };
  return { rows, empty: isRefreshing ? why.reading : why.unread };
}

function lineRow(catalog: CatalogModel, record: DocumentRecord, line: DocumentLine): LineRow {
  // Tests for a missing amount, not for zero: a `Decimal` of 0 is an object and so still shows,
  // for example as "€0.00".
  const money = (amount: Decimal | null) => (amount ? Document.formattedAmount(record, amount) : "");
  const itemID = line.itemID ?? "";
  const item = catalog.lineItemFor(itemID, line.sku);
  // A line without a name gets its description as its title, so the description is left out here.
  // With the name "" and the description "Deposit", "Deposit" appears once.
  const description = line.name && line.description !== line.name ? line.description : "";
  // Text that merely repeats the catalog's invoice description moves to `help`. Text written for
  // this document stays visible in the row.
  const isCatalogs = description !== "" && description === item?.invoiceDescription;
  // Stock needs an item ID or a SKU to look up. If this is false, the row's `stock` is null and
  // the catalog isn't asked.
  const mayShowStock = documentShowsLineStock(record) && (itemID !== "" || line.sku !== "");
  return {
    id: line.id,
    section: line.category ?? null,
    name: lineTitle(line),
    sku: line.sku,
    description: isCatalogs ? "" : description,
    help: isCatalogs ? description : "",
    quantity: Format.quantity(line.quantity, ""),
    unit: line.unit,
    rate: line.rate ? Document.formattedRate(record, line.rate) : "",
    total: money(line.total),
    itemID: item?.id ?? null,
    mayShowStock,
    stock: mayShowStock ? lineStockState(catalog.lineStock(itemID, line.sku), line.unit, clock.now()) : null,
  };
}
