import type { Decimal } from "../values/decimal";
import { JSONValue } from "../values/json";
import { trim } from "../values/text";
import { fieldText } from "../zoho/fields";

const LATEST_TIME = Date.UTC(10_000, 0) - 1;
const LARGEST_NUMBER = 1_000_000_000;

/** Null unless the field names a record. */
export function identifier(value: unknown): string | null {
  const text = typeof value === "string" ? trim(value) : "";
  return /^\d{1,40}$/.test(text) ? text : null;
}

/** The first characters of a text, counted as the service does: in code points. */
export function cut(value: unknown, limit: number): string {
  const start = fieldText(value).slice(0, 2 * limit);
  return Array.from(start).slice(0, limit).join("");
}

/** Null for 0, too. */
export function moment(value: unknown): number | null {
  const time = JSONValue.number(value)?.intValue() ?? 0;
  return time > 0 && time <= LATEST_TIME ? time : null;
}

/** 0 for what isn't one. */
export function wholeNumber(value: unknown): number {
  const number = JSONValue.number(value)?.intValue() ?? 0;
  return number >= 0 && number <= LARGEST_NUMBER ? number : 0;
}

/** An amount that comes as a text is none. */
export function amount(value: unknown): Decimal | null {
  const number = typeof value === "string" ? null : JSONValue.number(value);
  return number?.isNegative() ? null : number;
}
