import { asciiFold } from "../../language/asciiFold";
import { APART, COUNT_LABEL, SPELLED_NUMBER, UNIT } from "../../language/countWords";
import { phraseAmong } from "../../language/familyPhrases";
import { everywhere, pattern } from "../../language/patterns";
import { wordsOf } from "../../language/words";
import { onceForText } from "../../values/once";
import { withoutPlaceNumbers } from "../rows/titles";
import { ABOUT_ABOVE } from "../rows/turnedDown";
import { saysNothing } from "../text/saysNothing";
import { codesIn } from "../text/tokens";
import { workingText } from "../text/workingText";

/** What a row counts that names no item. */
export interface LoneCount {
  /** As it is written, without what is said beside it. */
  readonly count: string;
  /** It may be about several rows, as in "Unit A - 4 units" and "6 of each". */
  readonly isOfAll: boolean;
  /** Those are below it. */
  readonly leads: boolean;
  /** "Need 2 of those" */
  readonly pointsAbove: boolean;
}

const NUMBER = everywhere`${APART}(?:x ?)?(?:\d+(?:[.,/]\d+)?|(?<!\b(?:next|old|new|this|that|the|last|other|each) )(?:${SPELLED_NUMBER}|(?:pair|couple|both|twice|double)\b))`;
const DWELLING = /(?:kitchen(?:ette)?|bath(?:room)?|room|unit|apartment|apt|house|home|floor|building|condo|station)/;
const OF_ALL = pattern`\b(?:each|every|everything|all|both|twice|double|multiply|times|${DWELLING}s?)\b`;
/** "3 identical kitchens", and a place's count in its title: "Laundry room (x4)" */
const COUNTED_PLACE = pattern`${NUMBER} (?:[a-z]+ ){0,2}${DWELLING}s\b|\b${DWELLING}\b.*(?:[(x*]|\W-) ?\d+ ?(?:${UNIT}|x)?\)?\W*$`;

/** "11. DW" and "2 br" */
const NOT_COUNTED = /^\W*\d+[.)] |\b\d ?(?:br|bed(?:room)?s?)\b/g;
/** What a cart has behind a count: "Qty: 2 Remove" */
const CART = /^(\W*(?:qty|quantity)\W{0,3}\d{1,3}) ?(?:remove\b|[$/]).*$/;

/** Null for a row that names an item or counts nothing, or something else. */
export const loneCount = onceForText((text: string): LoneCount | null => {
  const folded = asciiFold(text).replace(CART, "$1").replace(NOT_COUNTED, " ");
  const working = withoutPlaceNumbers(workingText(folded)).replace(COUNT_LABEL, "");
  const [number, ...others] = working.match(NUMBER) ?? [];
  if (!number || ABOUT_ABOVE.test(text) || codesIn(working).length > 0 || phraseAmong(wordsOf(working))) return null;
  const words = working.replace(NUMBER, " ").match(/[a-z]+/g) ?? [];
  const isPlain = words.every(word => word === "too" || OF_ALL.test(word) || saysNothing(word));
  const countsPlace = COUNTED_PLACE.test(working);
  if (/\btotals\b/.test(working) || !(countsPlace || (isPlain && others.length === 0))) return null;
  return {
    count: number,
    isOfAll: countsPlace || OF_ALL.test(folded),
    leads: /:\W*$/.test(text) || pattern`${DWELLING}.*${NUMBER}`.test(working),
    pointsAbove: /\b(?:those|these|them)\b(?!.*:)/.test(working),
  };
});
