import { type JSONObject, objectValue } from "../../values/json";
import { sameIgnoringCase } from "../../values/text";
import { fieldText } from "../../zoho/fields";
import { type ReviewItem, reviewItem } from "../review/reviewItem";
import { SquareSale, squareSale } from "../sale/squareSale";
import type { SquareHold } from "./squareHold";

/** Service's response to a request about a Square sale. At least one field is set. */
export interface OperationAnswer {
  readonly sale: SquareSale | null;
  readonly item: ReviewItem | null;
  /** State of the sale, if the service sends only the state. Otherwise null. */
  readonly state: string | null;
}

/** Key and state of a request, as repeated in the service's answer. */
export interface OperationEcho {
  readonly operationKey: string;
  /** "succeeded", "pending", "failed", "interrupted", "uncertain", or a state that this version doesn't know. */
  readonly state: string;
}

/** Reads the service's response to a request about a Square sale. Null if it is unreadable or about something else. */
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

/** Reads the key and state of a request from the service's response. Null if the service is too old to send them. */
export function operationEcho(value: unknown): OperationEcho | null {
  const row = objectValue(value);
  return row && { operationKey: fieldText(row.key), state: fieldText(row.state) };
}

export function isEchoOf({ operationKey }: OperationEcho, { request }: SquareHold): boolean {
  return request !== null && sameIgnoringCase(operationKey, request.operationKey);
}
