import { Decimal } from "../../values/decimal";
import { trim } from "../../values/text";

/** A quantity or an amount as it is typed, zero for nothing. A sign, a comma or an exponent makes it unreadable. */
export function readAmount(typed: string): Decimal | null {
  const text = trim(typed);
  if (text === "") return Decimal.zero;
  return /^\d*\.?\d*$/.test(text) ? Decimal.parse(text) : null;
}

/** The same of money, which has whole cents: with more, the parts of a refund would add up and show wrong. */
export function readMoney(typed: string): Decimal | null {
  const amount = readAmount(typed);
  return amount?.eq(amount.rounded(2)) ? amount : null;
}
