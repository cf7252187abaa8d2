import type { Decimal } from "../values/decimal";
import { trim } from "../values/text";
import { parseNumber } from "../values/typedNumber";

/** Reads an amount that the user typed, such as "$1,250.00". Null for invalid or ambiguous text, such as "1.250". */
export function typedCharge(typed: string): Decimal | null {
  const [, amount = ""] = /^\$?([\d,]+(?:\.\d{1,2})?)$/.exec(trim(typed)) ?? [];
  return parseNumber(amount);
}
