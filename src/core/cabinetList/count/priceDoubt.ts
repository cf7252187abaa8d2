import { asciiFold } from "../../language/asciiFold";
import { APART, COUNT_LABEL, LARGEST_BARE_COUNT, PIECES, THOUSANDS } from "../../language/countWords";
import { everywhere, pattern, singleSpaced } from "../../language/patterns";
import { priceNote } from "./quantityNotes";

const LARGE = pattern`(?:${THOUSANDS}|\d{4,})(?:\.\d+)?`;
const WITH_CENTS = pattern`(?:${THOUSANDS}|\d+)\.\d+`;
const MARKED_AS_COUNT = everywhere`(?<=${COUNT_LABEL})${LARGE}(?![\d,])|(?<![\w.,$])(?:${LARGE}|${WITH_CENTS})(?= ?${PIECES})`;

/** In "B30,2,350.00" the numbers may be the quantity 2 and the price 350.00, or the price 2,350.00. */
const COUNT_IN_THOUSANDS = pattern`(?<=[^\s\d],|[a-z]\d{1,6},)${THOUSANDS}(?:\.\d+)?`;
const LARGE_IN_PLACE = pattern`(?<=(?:${APART}|\d)x ?)${LARGE}(?![\w,$])|^${LARGE}(?= ?x\b)|^\d{3,}(?= ?(?:ea|each)\b)|^${THOUSANDS}(?= )|${COUNT_IN_THOUSANDS}`;
/** Small amounts that may be a quantity, as some programs print "2.00" or "ea 2". */
const SMALL_AMOUNT = everywhere`(?<![^ ,;]|(?:\$|usd|cad) )\d\d?\.00(?![^ ,;]| (?:\$|usd|cad|dollar))|(?<=(?:\b(?:ea|each|total):?|@) ?)\d\d?(?![^ ,;])`;

/**
 * Warning about a number that may be a quantity or a price, or null. Needs the original text: without its prices, the
 * quantity would wrongly seem to be 1.
 */
export function priceDoubt(text: string, isCounted: boolean): string | null {
  const folded = singleSpaced(asciiFold(text));
  const marked = folded.match(MARKED_AS_COUNT)?.find(number => Number(number.replaceAll(",", "")) >= 10);
  if (marked || isCounted) return marked ? priceNote(marked) : null;
  const small = folded.match(SMALL_AMOUNT)?.find(number => isOtherCount(number, 1));
  const number = LARGE_IN_PLACE.exec(folded)?.[0] ?? small;
  return number ? priceNote(number) : null;
}

/** True if a number may be a different quantity: a whole number that is too small for a price. */
export function isOtherCount(number: string, count: number): boolean {
  const other = Number(number);
  return Number.isInteger(other) && other > 0 && other <= LARGEST_BARE_COUNT && other !== count;
}
