import { Decimal } from "../values/decimal";
import { JSONValue } from "../values/json";
import { trim } from "../values/text";

/** A discount or a charge. Zero for a blank text, null for one that is no amount. */
export function typedAmount(text: string): Decimal | null {
  const amount = trim(text) === "" ? Decimal.zero : JSONValue.number(text);
  return amount?.isNegative() ? null : amount;
}
