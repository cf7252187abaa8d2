import { deepEqual } from "../values/equal";
import { type JSONObject, JSONValue } from "../values/json";
import type { DocumentRecord } from "./document";

/** What is known of payments beside their list. */
export interface KnownPayments {
  /** The organization's. */
  readonly currency: string;
  readonly record: (id: string) => DocumentRecord | null;
}

/** Its list doesn't say how much of a payment went to which invoice. What is known of that may not be so any more. */
export function isUsedOtherwise(listed: DocumentRecord, known: DocumentRecord): boolean {
  const use = ({ total, balance, invoiceNumbers }: DocumentRecord) => [total, balance, invoiceNumbers.toSorted()];
  return !listed.isDetail && known.applications !== null && !deepEqual(use(listed), use(known));
}

/**
 * A payment as its list has it, with what that leaves out. The list names no currency, but has what was received in the
 * organization's currency too: another figure there means another currency, and only the payment's own read says which.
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
