import { PlandrelError } from "../plandrel/plandrelError";
import { serviceTime } from "../shop/serviceTime";
import { isTrue } from "../shop/shopRecord";
import type { Decimal } from "../values/decimal";
import { JSONValue, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";

const LONGEST_ID = 64;

export const HISTORY_KINDS = ["checkout", "refund", "exchange"] as const;

/** Checkout, refund or exchange that anyone in the organization has made. */
export interface SalesHistoryEntry {
  readonly id: string;
  /** `unknown` stands for kinds that this version of the app doesn't know. */
  readonly kind: (typeof HISTORY_KINDS)[number] | "unknown";
  readonly state: string;
  readonly stateTitle: string;
  /** Number of the quote or invoice. For a refund or exchange, the number of the original invoice. */
  readonly number: string;
  readonly customerName: string;
  readonly currency: string;
  readonly amount: Decimal;
  readonly quoteID: string | null;
  readonly invoiceID: string | null;
  readonly invoiceNumber: string | null;
  readonly salesOrderNumber: string | null;
  readonly creditNoteNumber: string | null;
  readonly salesReturnNumber: string | null;
  /** Number of the new invoice that an exchange has created. */
  readonly exchangeInvoiceNumber: string | null;
  /** Square's invoice number and receipt number. */
  readonly registerInvoice: string | null;
  readonly receipt: string | null;
  /** Message from the service about a problem with the sale. Null if there is none. */
  readonly problem: string | null;
  readonly ownerName: string;
  readonly mine: boolean;
  readonly createdAt: number | null;
}

/** Reads a sale from the service's response. Throws if the ID or the amount is missing or invalid. */
export function salesHistoryEntry(json: unknown): SalesHistoryEntry {
  const row = objectValue(json) ?? {};
  const [id, amount, kind] = [fieldText(row.id), JSONValue.number(row.amount), fieldText(row.kind)];
  if (!id || id.length > LONGEST_ID || !amount) throw unreadableHistory();
  return {
    id,
    kind: HISTORY_KINDS.find(each => each === kind) ?? "unknown",
    state: fieldText(row.state),
    stateTitle: fieldText(row.stateTitle) || "Unknown",
    number: fieldText(row.number),
    customerName: fieldText(row.customerName),
    currency: fieldText(row.currency).toUpperCase() || "USD",
    amount,
    quoteID: fieldText(row.quoteId) || null,
    invoiceID: fieldText(row.invoiceId) || null,
    invoiceNumber: fieldText(row.invoiceNumber) || null,
    salesOrderNumber: fieldText(row.salesOrderNumber) || null,
    creditNoteNumber: fieldText(row.creditNoteNumber) || null,
    salesReturnNumber: fieldText(row.salesReturnNumber) || null,
    exchangeInvoiceNumber: fieldText(row.exchangeInvoiceNumber) || null,
    registerInvoice: fieldText(row.registerInvoice) || null,
    receipt: fieldText(row.receipt) || null,
    problem: fieldText(row.problem) || null,
    ownerName: fieldText(row.ownerName),
    mine: isTrue(row.mine),
    createdAt: serviceTime(fieldText(row.createdAt)),
  };
}

export function unreadableHistory(): PlandrelError {
  return new PlandrelError("unavailable", "The Plandrel returned a sales history Tessan could not read. Try again.");
}
