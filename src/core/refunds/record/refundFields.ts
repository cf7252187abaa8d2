import { PlandrelError } from "../../plandrel/plandrelError";
import { type JSONObject, JSONValue, objectArray } from "../../values/json";
import { fieldText } from "../../zoho/fields";

/** Returns the non-empty strings of a JSON list, or an empty list if `value` isn't one. */
export function fieldTexts(value: unknown): readonly string[] {
  return Array.isArray(value)
    ? value.map(each => (typeof each === "string" ? fieldText(each) : "")).filter(Boolean)
    : [];
}

/** Returns a text without trimming it, so that "card " isn't mistaken for the known value "card". */
export function fieldWord(value: unknown): string {
  return JSONValue.string(value) ?? "";
}

/** Payments of a sale. Null if the data is invalid, for example if a payment ID occurs twice. */
export function fieldPayments(value: unknown): readonly JSONObject[] | null {
  const rows = value === undefined ? [] : objectArray(value);
  const ids = new Set(rows?.map(({ paymentId }) => fieldText(paymentId)));
  return ids.size === rows?.length && !ids.has("") ? rows : null;
}

/** Error for an unreadable response. The request may still have taken effect. */
export function unusable(message: string): PlandrelError {
  return new PlandrelError("unavailable", message);
}
