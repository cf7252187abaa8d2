/*
 * Turns a document record and the app's current state into the plain data that the detail pane
 * displays. `documentDetail` merges the heading and reading state with figures and fields computed
 * here, and asks the builders of other features for their sections. The record's kind decides
 * which of these sections are built and how the figures are labeled. Everything is computed anew
 * on each call and nothing is kept between calls.
 */
import { Document, type DocumentRecord, statusTitle } from "../../core/documents/document";
import { DocumentKind, hasDocumentPdf } from "../../core/documents/documentKind";
import type { DocumentDetail, DocumentHeading, DocumentMetric, StatusTone } from "../../core/documents/documentsView";
import { paymentModeTitle } from "../../core/documents/paymentMode";
import { Format } from "../../core/values/format";
import { ZohoService } from "../../core/zoho/plandrelZoho";
import type { AppModel } from "../appModel";
import { checkoutSection } from "../checkout/checkoutState";
import { designsSection } from "../designs/designsState";
import { sendOffer } from "../messages/messagesState";
import { recordReading } from "../panel/resultsState";
import { squareSection } from "../paymentLinks/paymentLinksState";
import { editOffer } from "../records/editOffer";
import { refundsOf } from "../refunds/refundsState";
import { salesOrderSection } from "../salesOrders/salesOrdersState";
import { squareSaleSection } from "../squareSales/squareSalesState";
import { appliedInvoices, documentLines, returnReceipts } from "./documentListsState";
import type { DocumentModel } from "./documentModel";
import { invoicePayments } from "./invoicePaymentsState";

/**
 * Keyed by the record's raw status, not by the label that is shown. A status that isn't listed
 * gets the neutral tone.
 */
const TONES = new Map<string, StatusTone>([
  ["paid", "success"],
  ["accepted", "success"],
  ["fulfilled", "success"],
  ["delivered", "success"],
  ["overdue", "warning"],
  ["expired", "warning"],
  ["declined", "warning"],
]);

/**
 * Only the kinds whose amount has a name of its own. The others fall back to "Total".
 */
const TOTAL_LABELS: Partial<Record<DocumentKind, string>> = {
  creditNotes: "Credit total",
  paymentsReceived: "Amount received",
};

/**
 * Collects everything that the detail pane shows of a document. A section is null for kinds of documents that don't
 * have it.
 */
export function documentDetail(app: AppModel, documents: DocumentModel, record: DocumentRecord): DocumentDetail {
  // Sections that depend on the kind are null without their builder being called. The refund, sale
  // and money builders are called for every kind, so they have to cope with any record. A payment
  // lists the invoices it was applied to instead of lines.
  const { kind } = record;
  // These describe the model's reading, not the record, so the lists of lines, applications and
  // receipts can tell that a refresh is running.
  const { needsAccess, isRefreshing } = documents;
  const singular = DocumentKind.singular(kind);
  return {
    ...documentHeading(record),
    ...recordReading(app, documents, freshness(app, record)),
    singular,
    numberEmpty: record.number === "",
    isQuote: kind === "quotes",
    loadDisabled: app.quote.isBusy,
    linkDisabled: app.quoteActions.createdQuoteLink === null,
    openHelp: `Open in ${ZohoService.title(DocumentKind.service(kind))} · Ctrl+Enter`,
    metrics: metrics(record),
    claimed: kind === "invoices" ? app.knownClaims.whyInvoiceUncertain(record.id) : null,
    fields: fields(record),
    notes: record.notes,
    terms: record.terms,
    needsAccess,
    lines: kind === "paymentsReceived" ? null : documentLines(app.catalog, record, isRefreshing),
    applications: kind === "paymentsReceived" ? appliedInvoices(record, isRefreshing) : null,
    receipts: kind === "salesReturns" ? returnReceipts(record, isRefreshing) : null,
    payments: kind === "invoices" ? invoicePayments(app, record) : null,
    edit: editOffer(app, singular.toLowerCase(), `${editedIn(kind)} through the Plandrel`),
    pdfHelp: pdfHelp(app, record),
    send: sendOffer(app, record),
    checkout: kind === "quotes" ? checkoutSection(app, record) : null,
    square: kind === "quotes" ? squareSection(app, record) : null,
    designs: kind === "quotes" ? designsSection(app, record) : null,
    salesOrder: kind === "quotes" ? salesOrderSection(app, record) : null,
    refund: refundsOf(app, record),
    squareSale: squareSaleSection(app, record),
    firstReads: {
      checkout: app.checkouts.isFirstRead(record.id),
      square: app.paymentLinks.known.isFirstRead(record.id),
      designs: app.designs.isFirstRead(record),
      refund: app.refunds.isFirstRead(record.id),
    },
    money: app.moneySteps.of(record),
  };
}

function editedIn(kind: DocumentKind): string {
  // Packages and sales returns belong to Zoho Inventory. Any other kind is described as edited in
  // Zoho Books.
  return kind === "packages" || kind === "salesReturns" ? "Zoho Inventory" : "Zoho Books";
}

export function documentHeading(record: DocumentRecord): DocumentHeading {
  // `||` also replaces an empty customer name, which `??` would let through.
  return {
    id: record.id,
    number: Document.displayNumber(record),
    customer: record.customer || "Customer not provided",
    status: Document.statusLabel(record),
    tone: TONES.get(record.status) ?? "neutral",
  };
}

function metrics(record: DocumentRecord): DocumentMetric[] {
  // Exactly one figure is accented. Callers can rely on the order too: where there is a balance,
  // it comes second.
  const { kind, quantity, receipts, isDetail } = record;
  if (kind === "packages") {
    const value = Format.quantity(quantity, "Not provided");
    return [{ label: "Package quantity", value, caption: "Zoho-reported total quantity", accent: true }];
  }
  if (kind === "salesReturns") {
    // An empty list is truthy and gives "0". Only missing receipts give "Not provided", so unknown
    // isn't mistaken for none.
    const value = receipts ? String(receipts.length) : "Not provided";
    const caption = isDetail ? "Recorded in Zoho Inventory" : "Select or refresh to load";
    return [{ label: "Return receipts", value, caption, accent: true }];
  }
  // `figure` names the record's property, so label and amount are chosen together while currency
  // and format stay the same for both.
  const money = (label: string, figure: "total" | "balance", accent: boolean) => ({
    label,
    value: Document.formattedAmount(record, record[figure]),
    caption: Document.currencyLabel(record),
    accent,
  });
  const balanceLabel = Document.balanceLabel(record);
  // For an invoice with a balance label, the balance is accented and the total isn't. For a
  // payment it's the other way round, and without a balance label the total stands alone with the
  // accent.
  const totalLeads = !balanceLabel || kind === "paymentsReceived";
  return [
    money(TOTAL_LABELS[kind] ?? "Total", "total", totalLeads),
    ...(balanceLabel ? [money(balanceLabel, "balance", !totalLeads)] : []),
  ];
}

function fields(record: DocumentRecord): DocumentDetail["fields"] {
  const isPackage = record.kind === "packages";
  // The order of the keys is the order in the pane. Spreading `false` adds nothing, so the
  // shipping fields exist only for packages, and the sales order only for packages and returns.
  const all = {
    Date: record.date,
    Reference: record.reference,
    Salesperson: record.salesperson,
    "Due date": record.dueDate,
    "Expiry date": record.expiryDate,
    "Project / quote": record.project,
    "Payment mode": record.paymentMode && paymentModeTitle(record.paymentMode),
    ...((isPackage || record.kind === "salesReturns") && { "Sales order": record.salesOrderNumber }),
    ...(isPackage && {
      "Shipment date": record.shipmentDate,
      "Tracking number": record.trackingNumber,
      Carrier: record.carrier,
      "Delivery method": record.deliveryMethod,
      "Shipment status": statusTitle(record.shipmentStatus),
    }),
  };
  // Leaves out fields that are empty or missing, so the pane has no labels without a value.
  return Object.entries(all).flatMap(([label, value]) => (value ? [{ label, value }] : []));
}

/** Tooltip of the PDF button. Null for kinds of documents without a PDF. */
function pdfHelp({ connection }: AppModel, { kind }: DocumentRecord): string | null {
  // Comes before the demo check, so a kind without a PDF has no tooltip in demo mode either.
  if (!hasDocumentPdf(kind)) return null;
  return connection.isDemo
    ? `View and print a demo PDF of this ${DocumentKind.singular(kind).toLowerCase()} · Ctrl+Shift+P`
    : `View and print the PDF saved in ${ZohoService.title(DocumentKind.service(kind))} · Ctrl+Shift+P`;
}

function freshness({ connection }: AppModel, { isDetail, fetchedAt }: DocumentRecord): string {
  // Demo records get no time, because they aren't read from Zoho. Otherwise the text tells a
  // record read in full from a mere row of a list, for example "Directory snapshot: …".
  if (connection.isDemo) return "Fictional demo data.";
  return `${isDetail ? "Details checked" : "Directory snapshot"}: ${Format.dateTime(fetchedAt)}. Values may change after this time.`;
}
