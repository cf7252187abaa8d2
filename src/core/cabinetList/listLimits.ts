import { Decimal } from "../values/decimal";
import { parseQuantity } from "../values/typedNumber";

/** Largest list that is accepted. Matching and drawing a larger one would block the panel. */
export const LIST_LIMITS = { letters: 100_000, lines: 1000 };

/** Largest quantity of one line. The company's service can't apply a price list to larger ones. */
export const MAX_LIST_QUANTITY = 100_000;

/**
 * Parses a quantity that the user typed. Null if it isn't valid. Zero isn't valid, because the user leaves a line out
 * by clearing its checkbox.
 */
export function typedQuantity(typed: string): Decimal | null {
  const quantity = parseQuantity(typed);
  return quantity?.gt(Decimal.zero) && quantity.lte(Decimal.of(MAX_LIST_QUANTITY)) ? quantity : null;
}
