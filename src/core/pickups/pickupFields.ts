import type { Decimal } from "../values/decimal";
import { JSONValue } from "../values/json";
import { trim } from "../values/text";
import { fieldText } from "../zoho/fields";

const LATEST_TIME = Date.UTC(10_000, 0) - 1;
const LARGEST_NUMBER = 1_000_000_000;

/** Zoho record ID. Null if the value isn't a text of up to 40 digits. */
export function identifier(value: unknown): string | null {
  const text = typeof value === "string" ? trim(value) : "";
  return /^\d{1,40}$/.test(text) ? text : null;
}

/** First `limit` characters of a text. Counts code points, as the service does. */
export function cut(value: unknown, limit: number): string {
  const start = fieldText(value).slice(0, 2 * limit);
  return Array.from(start).slice(0, limit).join("");
}

/** Time in ms since 1970. Null if missing, 0 or invalid. */
export function moment(value: unknown): number | null {
  const time = JSONValue.number(value)?.intValue() ?? 0;
  return time > 0 && time <= LATEST_TIME ? time : null;
}

/** Returns 0 if the value isn't a number, is negative or exceeds a billion. */
export function wholeNumber(value: unknown): number {
  const number = JSONValue.number(value)?.intValue() ?? 0;
  return number >= 0 && number <= LARGEST_NUMBER ? number : 0;
}

/** Amount of money in the service's response. Null if it is negative or not a JSON number. */
export function amount(value: unknown): Decimal | null {
  const number = typeof value === "string" ? null : JSONValue.number(value);
  return number?.isNegative() ? null : number;
}
