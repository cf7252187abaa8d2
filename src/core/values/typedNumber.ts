import type { Decimal } from "./decimal";
import { JSONValue } from "./json";
import { trim } from "./text";

const THOUSANDS = /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/;

/** A figure as a person types it, or null. A comma counts only between thousands: "189,50" must never become 18950. */
export function parseNumber(typed: string): Decimal | null {
  const text = trim(typed);
  return JSONValue.number(THOUSANDS.test(text) ? text.replaceAll(",", "") : text);
}
