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
import { LEAST_SECOND_SIZE, NARROWEST_CABINET } from "../../language/families";
import { everywhere, pattern } from "../../language/patterns";
import { completesSKU, hasSKUAt, type IsSKU, tokensOf } from "../text/tokens";
import { PLACE } from "./otherNumbers";

/** A way to write a count in a working text. */
export interface CountForm {
  /** Finds the stretch to take out. Its one group is the count. */
  readonly stretch: RegExp;
  /** Tells the count from a size, or from a piece of a code, that is written the same way. */
  readonly isCount?: (found: FoundCount) => boolean;
  /** What it says, where its group is no number. */
  readonly count?: number;
}

interface FoundCount {
  readonly count: string;
  readonly stretch: string;
  /** The few words on each side of the stretch. */
  readonly before: string;
  readonly after: string;
  /** The whole text mentions a SKU. */
  readonly hasSKU: boolean;
  readonly isSKU: IsSKU;
}

const DIGITS = /\d{1,3}(?: \d\d?\/\d\d?|\.\d{1,9}|\/\d{1,3})?(?![./]?\d)/;
const COUNT = pattern`${DIGITS}|${NUMBER_WORD}`;
/** The "x" or unit after a count that something else has marked already. */
const AND_UNIT = pattern`(?: ?(?:${UNIT}\.?|x(?![a-z]| ?\d)))?`;
/** One cabinet has it on both sides. */
const OF_SIDES = /(?:finished|exposed|skinned|doors?|drawers?|hinged|open)/;
const BOTH = pattern`(?:each|either|both)(?= (?:side|end)s?\b(?! ${OF_SIDES}))|(?:l|left) ?(?:and|&|\+) ?(?:r|right)`;

/** The first that a text has counts: what needs a warning, then what says that it is a count, then bare numbers. */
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
  // 2B30, but not the drawers of 3DB18. 2DB18 may have two.
  {
    stretch: everywhere`${APART}(?<!-)(\d\d?)\/?(?!(?<!\d[2-4])(?<=[2-4])db)(?=[a-z]{1,5}\d)`,
    isCount: ({ after, isSKU }) => isSKU(tokensOf(after)[0] ?? ""),
  },
  // B30-2, as a size has two digits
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
/** Not "8'", which is a length and has no other size beside it. */
const LAST_SIZE = pattern`${APART}\d+(?:\.\d+)?(?: ?(?:"|''|-?inch|in\b|wide|high|tall|deep))? ?${SIZE_LETTER}? ?$`;
/** What may stand before a count that leads its item. */
const LEAD_IN = /(?:^\W*|: ?|\b(?:need|want|like|add|get|order|quote|please|also|and|plus) )$/;

const NUMBERED_THING = pattern`\b(?:${PLACE}|between) ?$`;
const MEASURED = pattern`^\d+(?:\.\d+)? ?(?:${SIZE_UNIT}|x ?\d)`;

function isSize({ after }: FoundCount): boolean {
  return SIZE_MARK.test(after);
}

/** "bath 2 V2421", "B30 unit 4" and "a knee drawer between two DB15" */
function numbersPlace({ before }: FoundCount): boolean {
  return NUMBERED_THING.test(before);
}

function isBelow(limit: number, { count }: FoundCount): boolean {
  return !(Number.parseFloat(count) >= limit); // a number word is no size
}

function completesCode({ before, count, isSKU }: FoundCount): boolean {
  return completesSKU(tokensOf(before), count, isSKU);
}

/** A table's column of units leaves "sink base 36 ea" and "wf3 30 ea". */
function isSizeBeforeEach(found: FoundCount): boolean {
  if (!/ea(?:ch)?\.?$/.test(found.stretch) || LEAD_IN.test(found.before) || /[-:] ?$/.test(found.before)) return false;
  return found.hasSKU ? completesCode(found) : !isBelow(NARROWEST_CABINET, found);
}

/** The 42 of "wall 30 x 42" and of "w30 x 42" and the 9 of "2 x 9 base", but not the 12 of "B30 x 12" or "lsb36 x12". */
function isNextDimension(found: FoundCount): boolean {
  const { before, after } = found;
  if (isBelow(LEAST_SECOND_SIZE, found)) return /^ [a-z]/.test(after) && /^\W*\d+ $/.test(before);
  return completesCode(found) || LAST_SIZE.test(before);
}

/** The 30 of "wall 30 x 42" and the 3 of "filler 3 x 30", but not the 2 of "2 x 30 base" or of "base 30 2x". */
function isFirstDimension(found: FoundCount): boolean {
  return /^ ?\d/.test(found.after) && !(LEAD_IN.test(found.before) && isBelow(NARROWEST_CABINET, found));
}

/** "12 B30" and "upstairs 2 B30", but not "sink base 36 SB36". */
function countsCodeAfter(found: FoundCount): boolean {
  const { before, stretch, after, isSKU } = found;
  const isInPlace = LEAD_IN.test(before) || (isBelow(NARROWEST_CABINET, found) && /\w $/.test(stretch));
  return isInPlace && !completesCode(found) && hasSKUAt(tokensOf(after), 0, isSKU);
}

/** "12 24" base" and "12 wall cabinets 30 x 30" are twelve, and "there are two wall cabinets" too. */
function countsDescriptionAfter(found: FoundCount): boolean {
  const { before, count, after, hasSKU } = found;
  if (isSize(found) || FEATURE.test(after)) return false;
  const leads = LEAD_IN.test(before);
  const [isMeasured, isPlural] = [MEASURED.test(after), SEVERAL.test(after)];
  if (isBelow(NARROWEST_CABINET, found)) return leads || (!hasSKU && (isMeasured || isPlural));
  return leads && Number(count) <= LARGEST_BARE_COUNT && (isMeasured || (isPlural && /\d/.test(after)));
}

/** "B30 2", "TK8, 12", "lazy susan 36 2" and "crown - 4", but not the sizes in "B30 24", "filler 3" and "crown 4". */
function followsWholeItem(found: FoundCount): boolean {
  const { before, count, stretch, hasSKU, isSKU } = found;
  const isApart = !/^ \d/.test(stretch);
  if (isBelow(NARROWEST_CABINET, found)) return hasSKU || /\d/.test(before) || isApart;
  return isApart && Number(count) <= LARGEST_BARE_COUNT && isSKU(tokensOf(before).at(-1) ?? "");
}
