import { asciiFold } from "./asciiFold";
import { APART, COUNT_LABEL, LARGEST_BARE_COUNT, PIECES, THOUSANDS, UNIT } from "./countWords";
import { everywhere, pattern, singleSpaced } from "./patterns";
import { priceNote } from "./quantityNotes";

const PRICED_UNIT = everywhere`(?<![\d.,])(?:${THOUSANDS}|\d+)\.\d+(?= ?${PIECES})`;
const LARGE = pattern`(?:${THOUSANDS}|\d{4,})(?:\.\d+)?`;
const LARGE_COUNT = pattern`(?<=${COUNT_LABEL})${LARGE}(?![\d,])|(?<![\w.,$])${LARGE}(?= ?${UNIT})`;

const LARGE_TIMES = pattern`(?<=(?:${APART}|\d)x ?)${LARGE}(?![\w,$])|^${LARGE}(?= ?x\b)|^${THOUSANDS}(?= )`;
/** In a CSV row without a header, "B30,2,350.00" has a count and a price, or only a price. */
const COUNT_IN_THOUSANDS = pattern`(?<=[^\s\d],|[a-z]\d{1,6},)${THOUSANDS}(?:\.\d+)?`;
/** Other programs print a count as "2.00", or after its unit. */
const SMALL_AMOUNT = everywhere`(?<![^ ,;]|(?:\$|usd|cad) )\d\d?\.00(?![^ ,;]| (?:\$|usd|cad|dollar))|(?<=(?:\b(?:ea|each|total):?|@) ?)\d\d?(?![^ ,;])`;

/** The note on what stands where a count does, but looks like a price. Takes the text as written, with its prices. */
export function priceDoubt(text: string, isCounted: boolean): string | null {
  const folded = singleSpaced(asciiFold(text));
  const marked = folded.match(PRICED_UNIT)?.find(isTenOrMore) ?? LARGE_COUNT.exec(folded)?.[0];
  const number = marked ?? (isCounted ? undefined : passedOver(folded));
  return number === undefined ? null : priceNote(number);
}

/** What went with the prices or was too long for a count, and would leave a sure quantity of 1. */
function passedOver(folded: string): string | undefined {
  return (LARGE_TIMES.exec(folded) ?? COUNT_IN_THOUSANDS.exec(folded))?.[0] ?? folded.match(SMALL_AMOUNT)?.find(isFew);
}

/** More than one, and less than anything costs. */
export function isFew(number: string): boolean {
  return Number.isInteger(Number(number)) && Number(number) > 1 && Number(number) <= LARGEST_BARE_COUNT;
}

function isTenOrMore(number: string): boolean {
  return Number(number.replaceAll(",", "")) >= 10;
}
