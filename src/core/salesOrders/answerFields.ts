import { PlandrelError } from "../plandrel/plandrelError";
import { Decimal } from "../values/decimal";
import { type JSONObject, JSONValue, objectValue } from "../values/json";
import { prefixFittingUTF16, trim } from "../values/text";
import { fieldText } from "../zoho/fields";
import { isID } from "../zoho/identifiers";

const LONGEST_ID = 40;
const LARGEST_COUNT = Decimal.of(100_000);
/** End of the year 9999, in ms since 1970. */
const LATEST_TIME = Decimal.of(253_402_300_799_999);

type Reader<Value> = (value: unknown) => Value;

/** Text that is only displayed, so it may be cut to the limit. */
export function shownText(value: unknown, limit: number): string {
  return prefixFittingUTF16(fieldText(value), limit);
}

/** Reads an ID of Books, which is a string of digits. Null for any other value, including a JSON number. */
export function booksID(value: unknown): string | null {
  const text = typeof value === "string" ? trim(value) : "";
  return text.length <= LONGEST_ID && isID(text) ? text : null;
}

/** Reads a count from a response. Null if it isn't a number from 0 to 100,000. */
export function countOf(value: unknown): number | null {
  const count = JSONValue.number(value);
  return count && !count.isNegative() && count.lte(LARGEST_COUNT) ? count.intValue() : null;
}

/** Ms since 1970. Null if the value isn't a valid time. */
export function timeOf(value: unknown): number | null {
  const time = JSONValue.number(value);
  return time?.gt(Decimal.zero) && time.lte(LATEST_TIME) ? time.doubleValue() : null;
}

/** Error for a response with an unreadable field. Such a field can't be skipped, because the app may send it back later. */
export function unreadableCheck(): PlandrelError {
  const message = "The Plandrel returned a sales order check Tessan could not read. Try again.";
  return new PlandrelError("unavailable", message);
}

/** Reads an optional field. Null if it is missing. */
export function given<Value>(value: unknown, read: Reader<Value>): Value | null {
  return value === null || value === undefined ? null : read(value);
}

export function textUpTo(limit: number): Reader<string> {
  return value => {
    const text = typeof value === "string" ? trim(value) : null;
    if (text === null || text.length > limit) throw unreadableCheck();
    return text;
  };
}

export function listOf<Value>(read: Reader<Value>, most = Number.POSITIVE_INFINITY): Reader<readonly Value[]> {
  return value => {
    if (!Array.isArray(value) || value.length > most) throw unreadableCheck();
    return value.map(each => read(each));
  };
}

export function wholeObject(value: unknown): JSONObject {
  return objectValue(value) ?? fail();
}

export function wholeID(value: unknown): string {
  return booksID(value) ?? fail();
}

/** Reads a shipping charge without rounding it. Throws if the value isn't a number or is negative. */
export function wholeCharge(value: unknown): Decimal {
  const charge = typeof value === "string" ? null : JSONValue.number(value);
  return charge && !charge.isNegative() ? charge : fail();
}

function fail(): never {
  throw unreadableCheck();
}
