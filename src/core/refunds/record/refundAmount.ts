import { Decimal } from "../../values/decimal";
import { trim } from "../../values/text";

/**
 * Parses a typed quantity or amount. Empty text is 0. Null if the text isn't a plain number: "-1" and "1,000" are
 * invalid.
 */
export function readAmount(typed: string): Decimal | null {
  const text = trim(typed);
  if (text === "") return Decimal.zero;
  return /^\d*\.?\d*$/.test(text) ? Decimal.parse(text) : null;
}

/** Parses a typed amount of money. Null for fractions of a cent, which would make displayed amounts add up wrong. */
export function readMoney(typed: string): Decimal | null {
  const amount = readAmount(typed);
  return amount?.eq(amount.rounded(2)) ? amount : null;
}
