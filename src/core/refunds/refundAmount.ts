import { Decimal } from "../values/decimal";
import { trim } from "../values/text";

/** A quantity or an amount as it is typed, zero for nothing. A sign, a comma or an exponent makes it unreadable. */
export function readAmount(typed: string): Decimal | null {
  const text = trim(typed);
  if (text === "") return Decimal.zero;
  return /^\d*\.?\d*$/.test(text) ? Decimal.parse(text) : null;
}
