/*
 * Converts documents, as the panel shows them, to records, as the editor changes them, and back.
 * Reading a document fills in what it doesn't carry with empty or neutral values. Writing back
 * lays a record over an existing document and keeps the document's value where the record has none
 * or couldn't read it. Both directions use one table to find the date behind `dueDate`, so a date
 * returns to the field it came from.
 */
import type { DocumentLine, DocumentRecord } from "../../documents/document";
import { sectionLine } from "../../documents/documentReader";
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { AddressFields } from "../addressFields";
import { type EditedKind, RecordKind } from "../recordKind";
import { RecordCharges } from "./recordCharges";
import { RecordSalesperson } from "./recordSalesperson";
import type { RecordLine, RecordView } from "./recordView";

/** Field of a document that the record editor shows as `dueDate`, by kind of record. */
const SECOND_DATES: { readonly [Kind in EditedKind]?: "expiryDate" | "shipmentDate" | "dueDate" } = {
  quote: "expiryDate",
  salesOrder: "shipmentDate",
  invoice: "dueDate",
};

/**
 * Converts a demo document for editing, because the demo has no service to load from. Null if the record editor doesn't
 * support its kind.
 */
export function recordFromDocument(document: DocumentRecord): RecordView | null {
  const kind = RecordKind.fromDocumentKind(document.kind);
  if (!kind || !RecordKind.isEdited(kind)) return null;
  const lines = document.lines.map(RecordKind.linesHaveItems(kind) ? recordLine : amountLine);
  // The subtotal always comes from the lines, while the document's own total wins if it has one,
  // even if it is zero. The two may therefore differ.
  const subtotal = Decimal.sum(lines.map(({ total }) => total));
  const total = document.total ?? subtotal;
  const secondDate = SECOND_DATES[kind];
  // With `unread` empty and `salespersonGiven` true, the record counts as completely read. Writing
  // it back then replaces texts and the salesperson even if they are empty.
  return {
    kind,
    id: document.id,
    number: document.number,
    status: document.status,
    date: document.date,
    dueDate: secondDate ? document[secondDate] : "",
    customerID: document.customerID,
    customerName: document.customer,
    currency: document.currency,
    version: null,
    blocked: null,
    reference: document.reference,
    notes: document.notes,
    terms: document.terms,
    billing: AddressFields.empty,
    shipping: AddressFields.empty,
    lines,
    subtotal,
    total,
    balance: RecordKind.isMoney(kind) ? (document.balance ?? total) : null,
    taxName: "",
    locationName: "",
    priceListName: "",
    salesperson: RecordSalesperson.ofDocument(document),
    salespersonGiven: true,
    charges: RecordKind.hasCharges(kind) ? RecordCharges.none : null,
    unread: [],
  };
}

/** Returns the document with the newer data from `record`, which was loaded or saved by the record editor. */
export function documentWithRecord(document: DocumentRecord, record: RecordView, fetchedAt: number): DocumentRecord {
  const { kind, total, balance, charges, salesperson, salespersonGiven, unread } = record;
  const secondDate = SECOND_DATES[kind];
  // An empty text replaces the document's text if it was read, so that clearing a note works. Only
  // a field listed in `unread` keeps the old text.
  const text = (name: "reference" | "notes" | "terms") => (unread.includes(name) ? document : record)[name];
  // The document is spread first, so fields not named below survive. An empty number, currency,
  // date or status falls back to the old value. Customer name and ID change together, so that a
  // name never sits beside an ID when the name itself is missing from the record.
  return {
    ...document,
    number: record.number || document.number,
    ...(record.customerName && { customer: record.customerName, customerID: record.customerID ?? document.customerID }),
    currency: record.currency || document.currency,
    date: record.date || document.date,
    status: record.status.toLowerCase() || document.status,
    ...(secondDate && !unread.includes("dueDate") && { [secondDate]: record.dueDate }),
    reference: text("reference"),
    notes: text("notes"),
    terms: text("terms"),
    total,
    ...(RecordKind.isMoney(kind) && { balance }),
    ...(charges && { shipping: charges.shipping }),
    ...(salespersonGiven && { salesperson: salesperson?.name ?? null, salespersonID: salesperson?.id ?? null }),
    // Lines of a retainer invoice have an amount but no quantity.
    lines: documentLines(record.lines).map(line =>
      RecordKind.linesHaveItems(kind) ? line : { ...line, quantity: null },
    ),
    fetchedAt,
    isDetail: true,
  };
}

function recordLine({ id, category, quantity: given, rate: price, total, ...line }: DocumentLine): RecordLine {
  // A line without a quantity counts as one piece, so a rate of 50 alone gives a total of 50.
  // Headers and subtotals count as zero.
  const [quantity, rate] = [given ?? (category ? Decimal.zero : Decimal.one), price ?? Decimal.zero];
  // A given total is kept even if it isn't quantity times rate, which preserves a discount on the
  // line.
  const amounts = { quantity, rate, total: total ?? Format.roundedAmount(quantity.times(rate)) };
  return { ...line, ...amounts, category: category ?? null, lineID: id, unread: [] };
}

/**
 * The total wins over the rate, and the rate is then set to the same amount. Quantity times rate
 * so equals the total: 567 becomes 1 × 567.
 */
function amountLine({ id, total, rate, name, description, unit }: DocumentLine): RecordLine {
  const amount = total ?? rate ?? Decimal.zero;
  const item = { itemID: null, sku: "", name, description, unit, unread: [] };
  return { category: null, lineID: id, ...item, quantity: Decimal.one, rate: amount, total: amount };
}

/** Converts lines for the panel and makes their IDs unique, because Books may return several lines with one ID. */
function documentLines(lines: readonly RecordLine[]): readonly DocumentLine[] {
  return lines.map(({ category, lineID, unread: _, ...line }, place) => {
    // Only the first line with an ID keeps it. Lines with the IDs 601, 601 get 601 and line-1, as
    // places count from zero.
    const isFirst = lines.findIndex(each => each.lineID === lineID) === place;
    const id = isFirst ? lineID : `line-${place}`;
    return category ? sectionLine(id, category, line) : { id, ...line };
  });
}
