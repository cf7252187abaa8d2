import { PlandrelError } from "../../plandrel/plandrelError";
import { type JSONObject, JSONValue, objectArray } from "../../values/json";
import { fieldText } from "../../zoho/fields";

/** The texts of a list that aren't empty. None when it is missing. */
export function fieldTexts(value: unknown): readonly string[] {
  return Array.isArray(value)
    ? value.map(each => (typeof each === "string" ? fieldText(each) : "")).filter(Boolean)
    : [];
}

/** A word of the service's as it came, so that one with anything around it isn't taken for one that is known. */
export function fieldWord(value: unknown): string {
  return JSONValue.string(value) ?? "";
}

/** The payments of a sale, by their IDs. Null when they can't be told apart. */
export function fieldPayments(value: unknown): readonly JSONObject[] | null {
  const rows = value === undefined ? [] : objectArray(value);
  const ids = new Set(rows?.map(({ paymentId }) => fieldText(paymentId)));
  return ids.size === rows?.length && !ids.has("") ? rows : null;
}

/** The answer can't be used, so that a write may have landed. */
export function unusable(message: string): PlandrelError {
  return new PlandrelError("unavailable", message);
}
