import { Decimal } from "../values/decimal";
import { trim } from "../values/text";
import { parseNumber } from "../values/typedNumber";

/** Reads a discount or charge that the user typed. Zero for an empty text, and null for an invalid or negative amount. */
export function typedAmount(text: string): Decimal | null {
  const amount = trim(text) === "" ? Decimal.zero : parseNumber(text);
  return amount?.isNegative() ? null : amount;
}

/** Reads "10%" or "10" as 10. Null if the text is invalid or the value above 100. */
export function typedPercentage(text: string): Decimal | null {
  const value = text.includes("$") ? null : typedAmount(trim(text).replace(/(?<=[\d.])\s?%$/, ""));
  return value?.lte(Decimal.hundred) ? value : null;
}
