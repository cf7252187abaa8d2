import type { Decimal } from "../values/decimal";
import { trim } from "../values/text";
import { parseNumber } from "../values/typedNumber";

/** What a customer is to be charged, as a person types it: "$1,250.00". Null for what might be meant otherwise: "1.250". */
export function typedCharge(typed: string): Decimal | null {
  const [, amount = ""] = /^\$?([\d,]+(?:\.\d{1,2})?)$/.exec(trim(typed)) ?? [];
  return parseNumber(amount);
}
