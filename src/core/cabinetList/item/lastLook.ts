import { APART, EXTRA, SEVERAL, SIZE_UNIT, SPELLED_NUMBER, wholeCount } from "../../language/countWords";
import { IMPLIED, LEAST_SECOND_SIZE, NARROWEST_CABINET, PIECE_FAMILIES } from "../../language/families";
import { everywhere, pattern } from "../../language/patterns";
import { chunks, shapeOf } from "../../language/skuShape";
import type { CatalogGroup } from "../catalog/listCatalog";
import { aboveNote, looseNote, openNote } from "../count/quantityNotes";
import { codesIn } from "../text/tokens";
import { withoutPlace } from "./itemText";
import { isSure, type ListReading } from "./listReading";

/** A number or a code of a text, and the sizes that it may stand for. */
interface Mention {
  readonly written: string;
  readonly sizes: readonly string[];
  /** What follows shows that it is a size, or else that it may count something: "18 drawer bases". */
  readonly role: "size" | "count" | null;
}

/** Not the number of a row, and not the drawers of "3db18". */
const NUMBER = everywhere`${APART}(?<![/-])(?!^\d{1,3}[.)] )x?(\d{1,3}(?!\d|db\d)(?:[./]\d+)?|${SPELLED_NUMBER}|(?:pair|dozen)\b)`;
/** How many characters after a number are looked at. */
const CONTEXT = 24;
const OWN_SIZE = /^ ?(?:"|''?|-?inch(?:es)?|in)? ?(?:w|h|d|dp|wide|high|tall|deep|depth|width|height)\b/;
/** A length on a wall, or what a cabinet comes with. */
const ELSEWHERE = pattern`^ ?${SIZE_UNIT}|${EXTRA}|^ [a-z]{3,}\.? (?:shel|door|drawer)`;
const LEAST_PRICE = 100;
const TO_CHECK = /(?<!(?:please|pls) )(?:confirm|verify|double[- ]check)\b(?=\W*$| (?:count|qty|size))/;
/** "Sorry, W3042" */
const CORRECTS =
  /^\W*(?:no,|oops|sorry|wait|scratch that|i meant?|make (?:it|that)|actually|correction|changed to)(?!\w)/;
/** "Drop the B21", "B24 cxl" and "got the SB36 already" */
const MAY_BE_OFF = new RegExp(
  [
    /^\W*(?:keep|drop|lose|minus|less|returns?|returned|returning)\b(?! panel)/,
    /\b(?:cxl|dropped|discontinued|returned|back-?ordered|on hold|hold|done|delivered|picked up|received|later|this time)(?=\W*$)/,
    /[-,;(] ?(?:on ?site|on hand|in (?:the |my )?garage)\b(?=\W*$)/,
    /(?<=\d )(?:we )?have(?=\W*$)|\bhold off\b|\breused?\b|\bexisting(?= [a-z]+\d)|\b(?:got|have|has) (?:the|my|our) .{1,40} already\b/,
  ]
    .map(({ source }) => source)
    .join("|"),
);
/** The second code of "W1236 above B12" and of "LS36 bigger than LS33" may be no item of this row. */
const BESIDE =
  /\b(?:above|below|over|under|end of|left of|right of|go(?:es)? with|than|vs|in lieu of|used|was|says)\b(?=\.? (?:the |a |an |be |\d )?[a-z]+\d)/;
/** Without a count, one would be too few. */
const PLURAL =
  /(?<!\b(?:for|the) )\b(?:cabinets|cabs|glass doors|bases|uppers|lowers|fillers|panels|vanities|pantries|[a-z]{1,4}\d{2,}s)\b(?!:)/;
/** What was delivered, or is broken. */
const REPORTS = /^\W*(?:we |i )?(?:got|received) an?\b|\bhas an?\b/;
const ASKS = /^(?:what|what'?s|how|is|are|do|does|when|where)\b/;
const DOUBLE = /\b(?:double|triple)\b(?= [a-z]+\d|\W*$)/;
const LEFT_OPEN = pattern`${MAY_BE_OFF}|${BESIDE}|${REPORTS}|${ASKS}|${DOUBLE}|\b(?:(?:optional|alt|alternate|spare|not sure|unsure|maybe|might|perhaps|if|unless|or|wrong|tbd|as (?:needed|required)|to follow|each (?:side|end))\b|${TO_CHECK})`;

/**
 * A last look at what a text was read as, as a person would take it: is each number used once, and for what it can be?
 * The first that isn't may be the count after all. `rest` is the text without its count. Null where all agree.
 */
export function lastLook(text: string, rest: string, readings: readonly ListReading[]): string | null {
  const correction = CORRECTS.exec(rest)?.[0];
  if (correction) return aboveNote(correction.trim());
  const items = readings.flatMap(({ candidates }) => candidates);
  if (items.length === 0) return null;
  const counts = readings.flatMap(({ quantity }) => quantity ?? []);
  const used = new Set([...(counts.length > 0 ? counts.map(String) : ["1"]), ...items.flatMap(sizesOf)]);
  const isUnused = ({ sizes }: Mention) => sizes.some(size => !used.has(size));
  const isSmall = ({ sizes: [size] }: Mention) => !(Number(size) >= NARROWEST_CABINET);
  const numbers = numbersIn(rest);
  const isSettled = readings.every(isSure);
  // Of an open item the larger ones are sizes that weren't found.
  const unused = (isSettled ? numbers : numbers.filter(isSmall)).find(isUnused)?.written;
  const mistaken = counts.length > 0 ? sizeAsCount(counts, items, text, rest) : countAsSize(numbers, items);
  const several = counts.length === 0 ? PLURAL.exec(withoutPlace(rest))?.[0] : null;
  const odd = unused ?? (isSettled ? mistaken : null) ?? several;
  const open = LEFT_OPEN.exec(rest)?.[0];
  const beside = (isSettled && codeMentions(rest).find(isUnused)?.written) || open;
  return odd ? looseNote(odd) : beside ? openNote(beside) : null;
}

/** In "18 trash pull out", which is 18 wide, the number may be the size, and in "B18 x 24" it may be how deep that is. */
function sizeAsCount(
  counts: readonly number[],
  items: readonly CatalogGroup[],
  text: string,
  rest: string,
): string | null {
  const sizes = counts.filter(count => count >= NARROWEST_CABINET).map(String);
  // "W3036 x 12" is a dozen.
  const isJoined = (size: string) =>
    Number(size) > LEAST_SECOND_SIZE && new RegExp(`\\d"? ?x ?${size}(?!\\d)`).test(text);
  const mayBeSize = (size: string) =>
    isJoined(size) ? items.some(item => sizesOf(item).includes(size)) : hasSize(items, size) && !rest.includes(size);
  return sizes.find(mayBeSize) ?? null;
}

/** Every base is 24 deep, but "B30 24" may be 24 of them, and "18 drawer bases" as many. */
function countAsSize([number, ...others]: readonly Mention[], items: readonly CatalogGroup[]): string | null {
  if (!number || others.length > 0 || number.role === "size") return null;
  const isOwn = number.sizes.every(size => size === "1" || hasSize(items, size));
  return isOwn && number.role === null ? null : number.written;
}

function hasSize(items: readonly CatalogGroup[], size: string): boolean {
  return items.some(({ dims }) => dims.includes(size));
}

/** Those that may be a size or a count of the item, and no price. */
function numbersIn(text: string): readonly Mention[] {
  return [...text.matchAll(NUMBER)].flatMap(({ 0: stretch, 1: written = "", index }) => {
    const after = text.slice(index + stretch.length, index + stretch.length + CONTEXT);
    const role = OWN_SIZE.test(after) ? "size" : SEVERAL.test(after) ? "count" : null;
    const isOther = Number(written) >= LEAST_PRICE || (role !== "size" && ELSEWHERE.test(after));
    return isOther ? [] : [{ written, sizes: [String(wholeCount(written) ?? written)], role }];
  });
}

function codeMentions(text: string): readonly Mention[] {
  return codesIn(text).map(written => ({ written, sizes: sizesIn(written), role: null }));
}

/** "W3612-24dp" says 24 deep, and "w2442/w2742" names two cabinets. "3db18" and "db18-3" have three drawers, "w3036-2d" two doors. */
function sizesIn(code: string): readonly string[] {
  const { dims, tail } = shapeOf(code.replace(/^\d(?=[a-z])|-[12]d$|(?<=^db\d\d)-\dd?$/, ""));
  return [...dims, ...(tail.match(/\d+/g) ?? []).flatMap(chunks)];
}

/** All that a number in its description may be. */
function sizesOf(item: CatalogGroup): readonly string[] {
  const implied = Object.values(IMPLIED.get(item.family) ?? {});
  return [...item.dims, ...implied, ...(PIECE_FAMILIES.has(item.family) ? ["8", "96"] : [])];
}
