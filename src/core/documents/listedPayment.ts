import { deepEqual } from "../values/equal";
import { type JSONObject, JSONValue } from "../values/json";
import type { DocumentRecord } from "./document";

/** Data that fills gaps in Zoho's list of payments. */
export interface KnownPayments {
  /** Currency of the organization. */
  readonly currency: string;
  readonly record: (id: string) => DocumentRecord | null;
}

/**
 * Whether a payment may have been applied to other invoices since it was last read. It must then be read again, because
 * Zoho's list lacks the amount for each invoice.
 */
export function isUsedOtherwise(listed: DocumentRecord, known: DocumentRecord): boolean {
  const use = ({ total, balance, invoiceNumbers }: DocumentRecord) => [total, balance, invoiceNumbers.toSorted()];
  return !listed.isDetail && known.applications !== null && !deepEqual(use(listed), use(known));
}

/**
 * Adds the payment's currency, which Zoho's list lacks. A foreign currency stays empty until the payment is read
 * individually.
 */
export function listedPayment(payment: DocumentRecord, row: JSONObject, known: KnownPayments): DocumentRecord {
  const before = known.record(payment.id);
  const isOurs = payment.total !== null && (JSONValue.number(row.bcy_amount)?.eq(payment.total) ?? false);
  return {
    ...payment,
    currency: payment.currency || before?.currency || (isOurs ? known.currency : ""),
    ...(before?.isLocked && { isLocked: true }),
  };
}
