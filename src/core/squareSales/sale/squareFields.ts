import { JSONValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";

const SQUARE_ID = /^[\w-]{1,192}$/;
const BOOKS_ID = /^\d{1,40}$/;
const LONGEST_VERSION = 200;

/** True if the text has the format of a Square payment ID. */
export function isSquareID(text: string): boolean {
  return SQUARE_ID.test(text);
}

export function isBooksID(text: string): boolean {
  return BOOKS_ID.test(text);
}

/**
 * Reads a whole number, such as an amount in cents, a time or a count. Null for fractions, texts and numbers too large
 * for JavaScript.
 */
export function fieldWhole(value: unknown): number | null {
  const text = typeof value === "string" ? null : JSONValue.string(value);
  const number = text !== null && /^-?\d+$/.test(text) ? Number(text) : Number.NaN;
  return Number.isSafeInteger(number) ? number : null;
}

export function fieldCurrency(value: unknown): string {
  const code = fieldText(value).toUpperCase();
  return /^[A-Z]{3}$/.test(code) ? code : "USD";
}

/**
 * Version of a record, which changes with each edit. Sent back unchanged, so that the service can detect outdated
 * requests.
 */
export function fieldVersion(value: unknown): string | null {
  const text = JSONValue.string(value);
  return text && text.length <= LONGEST_VERSION ? text : null;
}

/** Reads the rows of a list. Leaves out unreadable rows. */
export function listOf<Value>(value: unknown, read: (row: unknown) => Value | null): readonly Value[] {
  return Array.isArray(value) ? value.flatMap(row => read(row) ?? []) : [];
}
