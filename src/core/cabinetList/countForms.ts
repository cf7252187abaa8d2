import {
  APART,
  COUNT_LABEL,
  EXTRA,
  FEATURE,
  LARGEST_BARE_COUNT,
  NUMBER_WORD,
  SIZE_LETTER,
  SIZE_UNIT,
  SPELLED_NUMBER,
  UNIT,
} from "./countWords";
import { LEAST_SECOND_SIZE, NARROWEST_CABINET } from "./families";
import { PLACE } from "./otherNumbers";
import { everywhere, pattern } from "./patterns";
import { beginsWithSKU, completesSKU, endsInSKU, mentionsSKU, sizeAfter } from "./skuMentions";
import { type IsSKU, SKU_TOKEN, tokensOf } from "./tokens";

/** A way to write a count in a working text. */
export interface CountForm {
  /** Finds the stretch to take out. Its one group is the count. */
  readonly stretch: RegExp;
  /** Tells the count from a size, or from a piece of a code, that is written the same way. */
  readonly isCount?: (found: FoundCount) => boolean;
  /** It can't be relied on, and the person is asked. */
  readonly isUnsure?: true;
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
const BEFORE_SIGN = pattern`(?:${COUNT_LABEL})?(?<![^ :=(#])(?:x ?)?`;

export const SIGNED_COUNT: CountForm = {
  stretch: everywhere`${BEFORE_SIGN}(-${COUNT})${AND_UNIT}`,
  isCount: found => !isSize(found) && !completesCode(found),
};

export const BROKEN_COUNT: CountForm = {
  stretch: everywhere`\b(${SPELLED_NUMBER}[ -](?:and )?(?:an? )?(?:half|quarter))\b`,
  isCount: found => !isSize(found),
};

/** Whoever read it couldn't make it out. */
export const UNREAD_COUNT: CountForm = { stretch: /(?<!\w)((?:x|qty:?) ?\?+)/g, isUnsure: true };

export const ROUGH_COUNT: CountForm = {
  stretch: everywhere`(?:\b(?:maybe|about|approx(?:\.|imately)?|around|roughly|possibly|probably) |~ ?)(${COUNT})(?![\w-])`,
  isCount: found => !isSize(found) && !countsFeatures(found),
  isUnsure: true,
};

export const LABELLED_COUNT: CountForm = { stretch: everywhere`${COUNT_LABEL}(?:x ?)?\+?(${COUNT})${AND_UNIT}` };

export const COUNT_WITH_UNIT: CountForm = {
  stretch: everywhere`${APART}(?<!/)(?:x ?)?\+?(${COUNT}) ?(?:${UNIT}|qty\b|@|(?:in )?total\b|of (?:(?:th|')?em|those|these)\b)\.?`,
  isCount: found => !isSizeBeforeEach(found),
};

export const TIMES_COUNT: CountForm = {
  stretch: everywhere`(?:${APART}x|\*) ?\+?(${COUNT})(?![a-z])`,
  isCount: found => !isSize(found) && !isNextDimension(found),
};

export const COUNT_TIMES: CountForm = {
  stretch: everywhere`${APART}(?<!/|x )(${COUNT}) ?(?:x(?![a-z]+\b|\d)|\*)`,
  isCount: found => !isFirstDimension(found),
};

export const PLUS_COUNT: CountForm = {
  stretch: everywhere`${BEFORE_SIGN}\+(${COUNT})(?![a-z])`,
  isCount: found => !isSize(found),
};

/** "2b30", but not the drawers of "3db18". */
export const JOINED_COUNT: CountForm = {
  stretch: everywhere`${APART}(?<!-)(\d\d?)(?!db)(?=[a-z]{1,5}\d)`,
  isCount: ({ after, isSKU }) => isSKU(tokensOf(after)[0] ?? ""),
};

/** "b30-2": a size has two digits. "db18-3" may have three drawers. */
export const HYPHENED_COUNT: CountForm = {
  stretch: everywhere`(?<=[a-z]\d{1,6}[a-z]?)-(\d)(?![\w./"'-])`,
  isCount: found => !completesCode(found) && !/\bdb\d+$/.test(found.before),
};

/** "B30 2 white" and "W1836 2L" */
export const COUNT_AFTER_CODE: CountForm = {
  stretch: everywhere`(?: ?[:=,;] ?| ?- | )(\d)(?=[ ,;)]|(?:l|r|lh|rh)\b)`,
  isCount: found =>
    endsInCode(found) && !isSize(found) && !EXTRA.test(found.after) && !/^ ?(?:x|or |to |- ?\d|\d)/.test(found.after),
};

/** "2 per unit = 12" */
export const TOTAL_COUNT: CountForm = {
  stretch: everywhere`(?:= ?|\b(?:so|total(?: of)?:?) )(\d\d?)(?![\w./])`,
  isCount: found => !isSize(found),
};

export const LEADING_COUNT: CountForm = {
  stretch: everywhere`(?<![^ :])(${COUNT})(?: ?[-:=,;] ?| of | )`,
  isCount: found =>
    !numbersSomething(found) && (countsCodeAfter(found) || countsDescriptionAfter(found) || countsSeveral(found)),
};

export const BRACKETED_COUNT: CountForm = { stretch: everywhere`[([{] ?(${COUNT})\.? ?[)\]}]` };

export const TRAILING_COUNT: CountForm = {
  stretch: everywhere`(?: ?[:=,;] ?| ?- | )(\d|${NUMBER_WORD})[.,;]?(?: and)?$`,
  isCount: found => !completesCode(found) && !numbersSomething(found) && followsWholeItem(found),
};

/** Unsure, since a numbering with a gap looks just the same. */
export const NUMBERED_COUNT: CountForm = { stretch: /^(\d{1,3})[.)] /g, isUnsure: true };

/** "bath 2 V2421" */
export const COUNT_AFTER_PLACE: CountForm = { stretch: everywhere`\b${PLACE} ?#?(\d\d?)\b`, isUnsure: true };

/** A drawer base has three drawers, so these may be two bases. */
export const DRAWER_BASE_COUNT: CountForm = { stretch: /^(2|two)(?= drawer base\b)/g, isUnsure: true };

/** Whoever dictates "two" or "four" may get "to" and "for". */
const MISHEARD = /(?<=\b(?:need|want|and|get|also) )(?:to|too|for)(?= of\b| \d\d? ?(?:inch|"))/;
const SIDES =
  /(?:on |at )?(?:each|either) (?:side|end)|(?:on|at) both (?:sides|ends)|both sides of|(?:l|left) ?(?:and|&|\+) ?(?:r|right)/;
export const VAGUE_COUNT: CountForm = {
  stretch: everywhere`\b(few|several|twice|per [a-z]+|${SIDES}|${MISHEARD})\b`,
  isUnsure: true,
};

/** It stands before its item, but not where only a count would. */
export const STRAY_COUNT: CountForm = {
  stretch: everywhere`(?<![^ ,;#])(\d{1,3})[ ,;]`,
  isCount: found => !isSize(found) && !countsFeatures(found) && (straysBeforeCode(found) || leadsSeveral(found)),
  isUnsure: true,
};

const SIZE_MARK = pattern`^ ?(?:${SIZE_UNIT}|${SIZE_LETTER}(?! \d))`;
/** Not "8'", which is a length and has no other size beside it. */
const LAST_SIZE = pattern`${APART}\d+(?:\.\d+)?(?: ?(?:"|''|-?inch|in\b|wide|high|tall|deep))? ?${SIZE_LETTER}? ?$`;
/** What may stand before a count that leads its item. */
const LEAD_IN = /(?:^\W*|: ?|\b(?:need|want|like|add|get|order|quote|please|also|and|plus) )$/;

const NUMBERED_THING = pattern`\b${PLACE} ?$`;
const SEVERAL = /\b(?:cabinets|bases|walls|uppers|lowers)\b/;
const MEASURED = pattern`^\d+(?:\.\d+)? ?${SIZE_UNIT}`;

function isSize({ after }: FoundCount): boolean {
  return SIZE_MARK.test(after);
}

function countsFeatures({ after }: FoundCount): boolean {
  return FEATURE.test(after);
}

/** "bath 2 V2421" and "B30 unit 4" */
function numbersSomething({ before }: FoundCount): boolean {
  return NUMBERED_THING.test(before);
}

function isBelow(limit: number, { count }: FoundCount): boolean {
  return !(Number.parseFloat(count) >= limit); // a number word is no size
}

function endsInCode({ before }: FoundCount): boolean {
  return SKU_TOKEN.test(tokensOf(before).at(-1) ?? "");
}

function completesCode({ before, count, isSKU }: FoundCount): boolean {
  return completesSKU(tokensOf(before), count, isSKU);
}

/** A table's column of units leaves "sink base 36 ea" and "wf3 30 ea". */
function isSizeBeforeEach(found: FoundCount): boolean {
  if (!/ea(?:ch)?\.?$/.test(found.stretch) || LEAD_IN.test(found.before)) return false;
  return found.hasSKU ? completesCode(found) : !isBelow(NARROWEST_CABINET, found);
}

/** The 42 of "wall 30 x 42" and of "w30 x 42" and the 9 of "2 x 9 base", but not the 12 of "B30 x 12" or "lsb36 x12". */
function isNextDimension(found: FoundCount): boolean {
  const { before, count, stretch, after, isSKU } = found;
  if (/^ ?[x*] ?\d/.test(after)) return true;
  if (isBelow(LEAST_SECOND_SIZE, found)) return /^ [a-z]/.test(after) && /^\W*\d+ $/.test(before);
  if (completesCode(found)) return true;
  if (endsInSKU(tokensOf(before), isSKU)) return false;
  return LAST_SIZE.test(before) || (stretch.includes(" ") && sizeAfter(tokensOf(before), count, isSKU));
}

/** The 30 of "wall 30 x 42" and the 3 of "filler 3 x 30", but not the 2 of "2 x 30 base" or of "base 30 2x". */
function isFirstDimension(found: FoundCount): boolean {
  const leads = LEAD_IN.test(found.before);
  if (/^ ?\d/.test(found.after)) return !(leads && isBelow(NARROWEST_CABINET, found));
  return !leads && found.stretch.includes(" ") && !isBelow(NARROWEST_CABINET, found);
}

/** "12 B30" and "upstairs 2 B30", but not "sink base 36 SB36". */
function countsCodeAfter(found: FoundCount): boolean {
  const { before, stretch, after, isSKU } = found;
  const isInPlace = LEAD_IN.test(before) || (isBelow(NARROWEST_CABINET, found) && /\w $/.test(stretch));
  return isInPlace && !completesCode(found) && beginsWithSKU(tokensOf(after), isSKU);
}

/** "12 24" base" are twelve. Widths go in steps of three inches: "10 base 15" are ten, "18 wall 30" begins with a size. */
function countsDescriptionAfter(found: FoundCount): boolean {
  const { before, count, after } = found;
  if (!LEAD_IN.test(before) || /[./]/.test(count) || isSize(found) || countsFeatures(found)) return false;
  if (isBelow(NARROWEST_CABINET, found)) return true;
  return (
    Number(count) <= LARGEST_BARE_COUNT && (MEASURED.test(after) || (Number(count) % 3 !== 0 && /^\D+\d/.test(after)))
  );
}

/** "we would like a pair of wall cabinets" and "grab me two 3 inch fillers" */
function countsSeveral(found: FoundCount): boolean {
  const isBare = isBelow(NARROWEST_CABINET, found) && !isSize(found) && !countsFeatures(found);
  return isBare && !found.hasSKU && (SEVERAL.test(found.after) || MEASURED.test(found.after));
}

/** "send 10 B30" and "12 white B30", but not the size in "sink base 36 SB36" or in "30 x 34.5 B30". */
function straysBeforeCode(found: FoundCount): boolean {
  const { before, count, after, isSKU } = found;
  const isSizeOfCode = count.length > 1 && after.includes(count);
  const isBesideX = /\bx $/.test(before) || after.startsWith("x ");
  if (count === "1" || isSizeOfCode || isBesideX || completesCode(found)) return false;
  return !mentionsSKU(tokensOf(before), isSKU) && mentionsSKU(tokensOf(after), isSKU);
}

/** "12 wall cabinets 30x30" may be twelve, where "12 base cabinets" has no other size. */
function leadsSeveral({ before, count, after }: FoundCount): boolean {
  return SEVERAL.test(after) && LEAD_IN.test(before) && Number(count) <= LARGEST_BARE_COUNT && /\d/.test(after);
}

/** "B30 2", "lazy susan 36 2" and "crown - 4", but not the sizes in "filler 3" and "crown 4". */
function followsWholeItem({ before, stretch, hasSKU }: FoundCount): boolean {
  return hasSKU || /\d/.test(before) || !/^ \d/.test(stretch);
}
