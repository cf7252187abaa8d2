import { type JSONObject, JSONValue } from "../values/json";
import { fieldText } from "../zoho/fields";

/** What the service tells of each checkout and each refund. */
export interface ShopRecord {
  /** That of the quote or the invoice. */
  readonly number: string;
  readonly customerName: string;
  readonly currency: string;
  /** Sentences of the service: what went wrong, and what is waited for. */
  readonly problem: string | null;
  readonly waiting: string | null;
  /** The person who is signed in has started it. */
  readonly mine: boolean;
  readonly ownerName: string;
  /** Times as the service writes them: "2026-01-05T15:04:09.123Z". */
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
