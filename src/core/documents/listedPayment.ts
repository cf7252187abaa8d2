import { deepEqual } from "../values/equal";
import { type JSONObject, JSONValue } from "../values/json";
import type { DocumentRecord } from "./document";

/** Facts that fill gaps in Zoho's list of payments. */
export interface KnownPayments {
  /** Currency of the organization. */
  readonly currency: string;
  readonly record: (id: string) => DocumentRecord | null;
}

/**
 * Whether a payment may have been applied differently since it was read. Zoho's list doesn't say how much each invoice
 * received, so the payment must be read again.
 */
export function isUsedOtherwise(listed: DocumentRecord, known: DocumentRecord): boolean {
  const use = ({ total, balance, invoiceNumbers }: DocumentRecord) => [total, balance, invoiceNumbers.toSorted()];
  return !listed.isDetail && known.applications !== null && !deepEqual(use(listed), use(known));
}

/**
 * Adds the currency that Zoho's list of payments lacks. If the amount in the organization's currency differs from the
 * amount received, the payment is in a foreign currency, which only an individual read can tell.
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
