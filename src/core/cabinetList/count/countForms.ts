import {
  APART,
  COUNT_LABEL,
  FEATURE,
  LARGEST_BARE_COUNT,
  NUMBER_WORD,
  SEVERAL,
  SIZE_LETTER,
  SIZE_UNIT,
  UNIT,
} from "../../language/countWords";
import { isCabinetSize, LEAST_SECOND_SIZE, NARROWEST_CABINET } from "../../language/families";
import { everywhere, pattern } from "../../language/patterns";
import { completesSKU, hasSKUAt, type IsSKU, tokensOf } from "../text/tokens";
import { PLACE } from "./otherNumbers";

/** One way to write a quantity, such as "qty 2" or "B30 x 2". */
export interface CountForm {
  /** Matches the quantity, together with words such as "qty" or "pcs". Its capture group is the number. */
  readonly stretch: RegExp;
  /** Returns false if the number isn't a quantity, but a size or a part of a code, for example. */
  readonly isCount?: (found: FoundCount) => boolean;
  /** Fixed count for a phrase without a number, such as "on each side". */
  readonly count?: number;
}

interface FoundCount {
  readonly count: string;
  readonly stretch: string;
  /** Last few words before the quantity. */
  readonly before: string;
  readonly after: string;
  /** True if the text contains a SKU anywhere, even outside `before` and `after`. */
  readonly hasSKU: boolean;
  readonly isSKU: IsSKU;
}

const DIGITS = /\d{1,3}(?: \d\d?\/\d\d?|\.\d{1,9}|\/\d{1,3})?(?![./]?\d)/;
const COUNT = pattern`${DIGITS}|${NUMBER_WORD}`;
/** Optional unit or "x" that is removed together with a count: the "pcs" of "qty 2 pcs". */
const AND_UNIT = pattern`(?: ?(?:${UNIT}\.?|x(?![a-z]| ?\d)))?`;
/** Features that one cabinet can have on both sides: "finished both sides" doesn't mean two cabinets. */
const OF_SIDES = /(?:finished|exposed|skinned|doors?|drawers?|hinged|open)/;
const BOTH = pattern`(?:each|either|both)(?= (?:side|end)s?\b(?! ${OF_SIDES}))|(?:l|left) ?(?:and|&|\+) ?(?:r|right)`;

/** Ways to write a quantity, in the order in which they are tried. Clear ones such as "qty 2" come before bare numbers. */
export const COUNT_FORMS: readonly CountForm[] = [
  // -2
  {
    stretch: everywhere`(?:${COUNT_LABEL})?(?<![^ :=(#])(?:x ?)?(-${COUNT})${AND_UNIT}`,
    isCount: found => !isSize(found) && !completesCode(found),
  },
  // qty 2
  { stretch: everywhere`${COUNT_LABEL}(?:x ?)?(${COUNT})${AND_UNIT}` },
  // 2 pcs
  {
    stretch: everywhere`${APART}(?<!/)(?:x ?)?(${COUNT}) ?(?:${UNIT}|qty\b|@|(?:in )?total\b|of (?:(?:th|')?em|those|these|the|your)\b)\.?`,
    isCount: found => !isSizeBeforeEach(found) && !/\bby $/.test(found.before),
  },
  // B30 x 2
  {
    stretch: everywhere`(?:${APART}x|\*) ?(${COUNT})(?![a-z]|-\d)`,
    isCount: found => !isSize(found) && !isNextDimension(found),
  },
  // 2 x B30
  {
    stretch: everywhere`${APART}(?<!/|x )(${COUNT}) ?[x*](?!\d)`,
    isCount: found => !isFirstDimension(found),
  },
  // 2B30, but not 2DB18 or 3DB18, where the number may count drawers
  {
    stretch: everywhere`${APART}(?<!-)(\d\d?)\/?(?!(?<!\d[2-4])(?<=[2-4])db)(?=[a-z]{1,5}\d)`,
    isCount: ({ after, isSKU }) => isSKU(tokensOf(after)[0] ?? ""),
  },
  // B30-2, but not B30-24, which is a size
  {
    stretch: everywhere`(?<=[a-z]\d{1,6}[a-z]?)-(\d)(?![\w./"'-])`,
    isCount: found => !completesCode(found) && !DRAWER_BASE.test(found.before),
  },
  // 2 B30
  {
    stretch: everywhere`(?<![^ :])(${COUNT})(?: more)?(?: ?[-:=,;] ?| of | )`,
    isCount: found => !numbersPlace(found) && (countsCodeAfter(found) || countsDescriptionAfter(found)),
  },
  // B30 (2)
  { stretch: everywhere`[([{] ?(${COUNT})\.? ?[)\]}]` },
  // B30 2
  {
    stretch: everywhere`(?: ?[:,;] ?| ?- | )(\d\d?|${NUMBER_WORD})(?:[.,;]?(?: (?:and|please|pls|plz|thanks|thx))?$|(?=, [a-z]{3}| - [a-z]{3}))`,
    isCount: found => !completesCode(found) && !numbersPlace(found) && followsWholeItem(found),
  },
  // B30 on each side
  { stretch: everywhere`(?<!${OF_SIDES} (?:on |at )?)\b(${BOTH})\b`, count: 2 },
];

const DRAWER_BASE = /\b(?:v?db|bd)\d+$/;
const SIZE_MARK = pattern`^ ?(?:${SIZE_UNIT}|${SIZE_LETTER}(?! \d))`;
/** Size in front of an "x", such as the 30 of "wall 30 x 42". Excludes feet, as in "crown 8' x 2". */
const LAST_SIZE = pattern`${APART}\d+(?:\.\d+)?(?: ?(?:"|''|-?inch|in\b|wide|high|tall|deep))? ?${SIZE_LETTER}? ?$`;
/** Text that may come before a count at the start of an item, such as "need" or "please add". */
const LEAD_IN =
  /(?:^\W*(?:(?:so|ok|okay|yes|then)\W+)*|: ?|\b(?:need|want|like|add|get|order|(?:quote|price|much)(?: for)?|please|also|and|plus) )$/;

const NUMBERED_THING = pattern`\b(?:${PLACE}|between) ?$`;
const MEASURED = pattern`^\d+(?:\.\d+)? ?(?:${SIZE_UNIT}|x ?\d)`;

function isSize({ after }: FoundCount): boolean {
  return SIZE_MARK.test(after);
}

/** True if the number may belong to the name of a room or unit: the 2 of "bath 2 V2421", the 4 of "B30 unit 4". */
function numbersPlace({ before }: FoundCount): boolean {
  return NUMBERED_THING.test(before);
}

function isBelow(limit: number, { count }: FoundCount): boolean {
  return !(Number.parseFloat(count) >= limit); // true for a number word, which is never a size
}

function completesCode({ before, count, isSKU }: FoundCount): boolean {
  return completesSKU(tokensOf(before), count, isSKU);
}

/** True if the number before "ea" is a size: "sink base 36 ea", copied from a table with a column of units. */
function isSizeBeforeEach(found: FoundCount): boolean {
  if (!/ea(?:ch)?\.?$/.test(found.stretch) || LEAD_IN.test(found.before) || /[-:] ?$/.test(found.before)) return false;
  return found.hasSKU ? completesCode(found) : !isBelow(NARROWEST_CABINET, found);
}

/**
 * True if the number after an "x" is a size: the 42 of "wall 30 x 42", the 9 of "2 x 9 base". False if it is a
 * quantity: the 12 of "B30 x 12".
 */
function isNextDimension(found: FoundCount): boolean {
  const { before, after } = found;
  if (isBelow(LEAST_SECOND_SIZE, found)) return /^ [a-z]/.test(after) && /^\W*\d+ $/.test(before);
  return completesCode(found) || LAST_SIZE.test(before);
}

/** True if the number before an "x" is a size, as in "wall 30 x 42". False if it is a quantity, as in "2 x 30 base". */
function isFirstDimension(found: FoundCount): boolean {
  return /^ ?\d/.test(found.after) && !(LEAD_IN.test(found.before) && isBelow(NARROWEST_CABINET, found));
}

/** True for a quantity in front of a code: the 12 of "12 B30". False for a size: the 36 of "sink base 36 SB36". */
function countsCodeAfter(found: FoundCount): boolean {
  const { before, stretch, after, isSKU } = found;
  const isInPlace = LEAD_IN.test(before) || (isBelow(NARROWEST_CABINET, found) && /\w $/.test(stretch));
  return isInPlace && !completesCode(found) && hasSKUAt(tokensOf(after), 0, isSKU);
}

/** True if the number is a quantity in front of a description: "12 wall cabinets 30 x 30", "there are two wall cabinets". */
function countsDescriptionAfter(found: FoundCount): boolean {
  const { before, stretch, count, after, hasSKU } = found;
  if (isSize(found) || (FEATURE.test(after) && !/ - /.test(stretch))) return false; // 3 drawer base
  const leads = LEAD_IN.test(before);
  const [isMeasured, isPlural] = [MEASURED.test(after), SEVERAL.test(after)];
  if (isBelow(NARROWEST_CABINET, found)) return leads || (!hasSKU && (isMeasured || isPlural));
  const isCount = (/-/.test(stretch) || !isCabinetSize(Number(count))) && /\d\d/.test(after); // 12 - base 24, 10 base 24
  return (
    leads && Number(count) <= LARGEST_BARE_COUNT && (isCount || isMeasured || (isPlural && /\d|hinge/.test(after)))
  );
}

/**
 * True if the number is a quantity at the end of an item: "B30 2", "TK8, 12", "lazy susan 36 2". False if it is a size:
 * "B30 24", "filler 3".
 */
function followsWholeItem(found: FoundCount): boolean {
  const { before, count, stretch, hasSKU, isSKU } = found;
  const isApart = !/^ \d/.test(stretch);
  if (isBelow(NARROWEST_CABINET, found)) return hasSKU || /\d/.test(before) || isApart;
  return isApart && Number(count) <= LARGEST_BARE_COUNT && isSKU(tokensOf(before).at(-1) ?? "");
}
