import { splitAtFirst, trimSpaces } from "../../values/text";
import { NO_CUSTOMER } from "../textPieces";
import { refusal } from "./refusals";

export function isBlank(row: string): boolean {
  return trimSpaces(row) === "";
}

export function withoutLeadingBlanks(rows: readonly string[]): readonly string[] {
  const first = rows.findIndex(row => !isBlank(row));
  return first < 0 ? [] : rows.slice(first);
}

/** Replaces no-break spaces with plain ones, because messengers and mail programs often insert them. */
export function plainSpaces(text: string): string {
  return text.replaceAll("\u00a0", " ");
}

/** Returns "25.00" for the row "Shipping: 25.00". Null if the row has another label or no value. */
export function rowValue(row: string | undefined, label: string): string | null {
  const text = trimSpaces(row ?? "");
  return text.startsWith(`${label}: `) ? trimSpaces(text.slice(label.length + 1)) : null;
}

export function requiredValue(row: string | undefined, label: string): string {
  const value = rowValue(row, label);
  if (value === null) throw refusal(`The ${label}: line is missing or incomplete.`);
  return value;
}

export function customerNamed(value: string): string | null {
  return value === NO_CUSTOMER ? null : value;
}

/** Splits "3. Filler strip" into number and text. Null if the row doesn't start with a number. */
export function numberedRow(row: string): { readonly number: number; readonly rest: string } | null {
  const [digits, rest] = splitAtFirst(trimSpaces(row), ". ");
  return rest !== null && /^\d+$/.test(digits) ? { number: Number(digits), rest } : null;
}
