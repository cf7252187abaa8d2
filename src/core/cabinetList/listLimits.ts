import { Decimal } from "../values/decimal";
import { parseQuantity } from "../values/typedNumber";

/** Largest list that is accepted. Matching and drawing a larger one would block the panel. */
export const LIST_LIMITS = { letters: 100_000, lines: 1000 };

/** Largest quantity of one line. The service can't price more from a price list. */
export const MAX_LIST_QUANTITY = 100_000;

/**
 * Returns null if the text isn't a valid quantity. Zero isn't valid, because a line is left out by clearing its
 * checkbox.
 */
export function typedQuantity(typed: string): Decimal | null {
  const quantity = parseQuantity(typed);
  return quantity?.gt(Decimal.zero) && quantity.lte(Decimal.of(MAX_LIST_QUANTITY)) ? quantity : null;
}
