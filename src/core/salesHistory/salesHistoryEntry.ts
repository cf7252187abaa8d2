import { PlandrelError } from "../plandrel/plandrelError";
import { serviceTime } from "../shop/serviceTime";
import { isTrue } from "../shop/shopRecord";
import type { Decimal } from "../values/decimal";
import { JSONValue, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";

const LONGEST_ID = 64;

export const HISTORY_KINDS = ["checkout", "refund", "exchange"] as const;

/** A sale that somebody in the organization made at the counter, or took back. */
export interface SalesHistoryEntry {
  readonly id: string;
  /** `unknown` is a kind that the service has learnt since. */
  readonly kind: (typeof HISTORY_KINDS)[number] | "unknown";
  readonly state: string;
  readonly stateTitle: string;
  /** The quote's or the invoice's. A refund and an exchange have that of the invoice that was sold. */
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
  /** The new invoice of an exchange. */
  readonly exchangeInvoiceNumber: string | null;
  /** Square's numbers. */
  readonly registerInvoice: string | null;
  readonly receipt: string | null;
  /** A sentence of the service on what needs attention. */
  readonly problem: string | null;
  readonly ownerName: string;
  readonly mine: boolean;
  readonly createdAt: number | null;
}

/** Throws when it can't be told which sale it is, or what it came to. */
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
