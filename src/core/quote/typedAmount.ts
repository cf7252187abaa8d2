import { Decimal } from "../values/decimal";
import { trim } from "../values/text";
import { parseNumber } from "../values/typedNumber";

/** A discount or a charge. Zero for a blank text, null for one that is no amount. */
export function typedAmount(text: string): Decimal | null {
  const amount = trim(text) === "" ? Decimal.zero : parseNumber(text);
  return amount?.isNegative() ? null : amount;
}

/** Of 100 at most. "10%" is 10. */
export function typedPercentage(text: string): Decimal | null {
  const value = text.includes("$") ? null : typedAmount(trim(text).replace(/(?<=[\d.])\s?%$/, ""));
  return value?.lte(Decimal.hundred) ? value : null;
}
