import { type JSONObject, JSONValue } from "../values/json";
import { fieldText } from "../zoho/fields";

/** Fields that checkouts and refunds have in common. */
export interface ShopRecord {
  /** Number of the quote or invoice. */
  readonly number: string;
  readonly customerName: string;
  readonly currency: string;
  /** Messages from the service: what went wrong, and what the checkout or refund is waiting for. */
  readonly problem: string | null;
  readonly waiting: string | null;
  /** True if the signed-in user started the checkout or refund. */
  readonly mine: boolean;
  readonly ownerName: string;
  /** Times such as "2026-01-05T15:04:09.123Z". */
  readonly createdAt: string;
  readonly updatedAt: string;
}

export function shopRecord(row: JSONObject): ShopRecord {
  return {
    number: fieldText(row.number),
    customerName: fieldText(row.customerName),
    currency: fieldText(row.currency).toUpperCase() || "USD",
    problem: fieldText(row.problem) || null,
    waiting: fieldText(row.waiting) || null,
    mine: isTrue(row.mine),
    ownerName: fieldText(row.ownerName),
    createdAt: fieldText(row.createdAt),
    updatedAt: fieldText(row.updatedAt),
  };
}

export function isTrue(value: unknown): boolean {
  return JSONValue.bool(value) ?? false;
}
