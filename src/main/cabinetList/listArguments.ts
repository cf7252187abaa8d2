/**
 * Checks values of unknown type that the page sends for the list: an opening must be 1 to 64
 * characters of text, and a whole number excludes NaN, fractions and numeric strings.
 */
const LONGEST_OPENING = 64;

export function isListOpening(opening: unknown): opening is string {
  return typeof opening === "string" && opening !== "" && opening.length <= LONGEST_OPENING;
}

export function isWhole(value: unknown): value is number {
  return Number.isInteger(value);
}
