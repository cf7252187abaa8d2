import { Decimal } from "../values/decimal";
import { parseQuantity } from "../values/typedNumber";

/** Far more than any house needs. Beyond these, matching and drawing a list would hold up the panel. */
export const LIST_HOLDS = { letters: 100_000, lines: 1000 };

/** Of one line: the most that the service prices from a price list. */
export const MAX_LIST_QUANTITY = 100_000;

/** Null for a text that is no quantity of a list's line. Leaving a line out takes its tick, not a zero. */
export function typedQuantity(typed: string): Decimal | null {
  const quantity = parseQuantity(typed);
  return quantity?.gt(Decimal.zero) && quantity.lte(Decimal.of(MAX_LIST_QUANTITY)) ? quantity : null;
}
