import { APART, EXTRA, SIZE_UNIT, SPELLED_NUMBER, wholeCount } from "./countWords";
import { IMPLIED, PIECE_FAMILIES } from "./families";
import type { CatalogGroup } from "./listCatalog";
import type { ListReading } from "./listReading";
import { everywhere, pattern } from "./patterns";
import { looseNote, openNote } from "./quantityNotes";
import { chunks, shapeOf } from "./skuShape";
import { COUNT_TOKEN, SKU_TOKEN, tokensOf } from "./tokens";

/** A number that stands by itself. */
interface Mention {
  readonly written: string;
  /** The few characters after it. */
  readonly after: string;
}

/** "A DB30 on each side of the range" are two. */
const SEVERAL = /\b(?:(?:each|both|either) (?:sides?|ends?)|both)\b/;
const LEFT_OPEN = /\b(?:not sure|unsure|maybe|might|perhaps|if|unless|or|wrong|tbd)\b/;
const CONTEXT = 24;
const MENTION = everywhere`${APART}(?<![/-])(?:(?!^\d+[.)] )\d{1,2}(?!\d)(?:[./]\d+)?|${SPELLED_NUMBER}|(?:pair|dozen)\b)`;
const MEASURED = /^ ?(?:"|''?|-?inch(?:es)?|in)? ?(?:w|h|d|dp|wide|high|tall|deep|depth|width|height)\b/;
/** A length on a wall, or what a cabinet comes with. */
const ELSEWHERE = pattern`^ ?${SIZE_UNIT}|${EXTRA}`;

/**
 * A last look at a line that seems sure, as a person would take it: is each number of the row used, and for what it can be?
 * The first that isn't may be the count after all. Null where all agree.
 */
export function lastLook(working: string, readings: readonly ListReading[]): string | null {
  const known = new Set(readings.flatMap(({ quantity, candidates: [item] }) => [`${quantity ?? 1}`, ...sizesOf(item)]));
  const isOdd = ({ written, after }: Mention) =>
    !known.has(String(wholeCount(written) ?? written)) && (MEASURED.test(after) || !ELSEWHERE.test(after));
  const odd =
    mentionsIn(working).find(isOdd)?.written ??
    codesIn(working).find(code => sizesIn(code).some(size => !known.has(size)));
  const several = readings.some(({ quantity }) => (quantity ?? 1) > 1) ? null : SEVERAL.exec(working)?.[0];
  const open = LEFT_OPEN.exec(working)?.[0];
  return odd || several ? looseNote(odd ?? several ?? "") : open ? openNote(open) : null;
}

function mentionsIn(working: string): readonly Mention[] {
  return [...working.matchAll(MENTION)].map(({ 0: written, index }) => {
    const end = index + written.length;
    return { written, after: working.slice(end, end + CONTEXT) };
  });
}

function codesIn(working: string): readonly string[] {
  return tokensOf(working).filter(token => SKU_TOKEN.test(token) && !COUNT_TOKEN.test(token));
}

/** "W3612-24dp" says 24 deep, and "w2442/w2742" names two cabinets. The first digit of "3db18" counts drawers. */
function sizesIn(code: string): readonly string[] {
  const { dims, tail } = shapeOf(code.replace(/^\d(?=[a-z])/, ""));
  return [...dims, ...(tail.match(/\d+/g) ?? []).flatMap(chunks)];
}

/** All that a number in its description may be. */
function sizesOf(item: CatalogGroup | undefined): readonly string[] {
  if (!item) return [];
  const implied = Object.values(IMPLIED.get(item.family) ?? {});
  return [...item.dims, ...implied, ...(PIECE_FAMILIES.has(item.family) ? ["8", "96"] : [])];
}
