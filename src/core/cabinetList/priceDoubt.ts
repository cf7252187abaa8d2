import { asciiFold } from "./asciiFold";
import { COUNT_LABEL, PIECES, THOUSANDS, UNIT } from "./countWords";
import { everywhere, pattern, singleSpaced } from "./patterns";
import { priceNote } from "./quantityNotes";

const PRICED_UNIT = everywhere`(?<![\d.,])(?:${THOUSANDS}|\d+)\.\d+(?= ?${PIECES})`;
const LARGE = pattern`(?:${THOUSANDS}|\d{4,})(?:\.\d+)?`;
const LARGE_COUNT = pattern`(?<=${COUNT_LABEL})${LARGE}(?![\d,])|(?<![\w.,$])${LARGE}(?= ?${UNIT})`;

/** The note on what stands where a count does, but looks like a price. Takes the text as written, with its prices. */
export function priceDoubt(text: string): string | null {
  const folded = singleSpaced(asciiFold(text));
  const number = folded.match(PRICED_UNIT)?.find(isTenOrMore) ?? LARGE_COUNT.exec(folded)?.[0];
  return number === undefined ? null : priceNote(number);
}

function isTenOrMore(number: string): boolean {
  return Number(number.replaceAll(",", "")) >= 10;
}
