import { type JSONObject, objectValue } from "../../values/json";
import { sameIgnoringCase } from "../../values/text";
import { fieldText } from "../../zoho/fields";
import { type ReviewItem, reviewItem } from "../review/reviewItem";
import { SquareSale, squareSale } from "../sale/squareSale";
import type { SquareHold } from "./squareHold";

/** What a claim or a review action has led to. At least one of these is there. */
export interface OperationAnswer {
  readonly sale: SquareSale | null;
  readonly item: ReviewItem | null;
  /** The sale's, where the service gives nothing else of it. */
  readonly state: string | null;
}

/** What the service says of the request itself. */
export interface OperationEcho {
  readonly operationKey: string;
  /** "succeeded", "pending", "failed", "interrupted", "uncertain", or a word that the service has learnt since. */
  readonly state: string;
}

/** Null when it can't be read, or is about another sale or item. */
export function operationAnswer({ key, action }: SquareHold, row: JSONObject): OperationAnswer | null {
  const sale = squareSale(row.sale);
  if (action === null) return sale && SquareSale.hasPayment(sale, key) ? { sale, item: null, state: null } : null;
  const itemID = fieldText(objectValue(row.item)?.id);
  if (itemID && itemID !== key) return null;
  const item = reviewItem(row.item);
  const hasSale = row.sale !== undefined && row.sale !== null;
  const state = hasSale ? null : fieldText(row.state) || null;
  return sale || item || state ? { sale, item, state } : null;
}

/** Null from a service that keeps no operations. */
export function operationEcho(value: unknown): OperationEcho | null {
  const row = objectValue(value);
  return row && { operationKey: fieldText(row.key), state: fieldText(row.state) };
}

export function isEchoOf({ operationKey }: OperationEcho, { request }: SquareHold): boolean {
  return request !== null && sameIgnoringCase(operationKey, request.operationKey);
}
