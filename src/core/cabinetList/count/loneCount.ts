import { asciiFold } from "../../language/asciiFold";
import { APART, COUNT_LABEL, SIZE_UNIT, SPELLED_NUMBER, UNIT } from "../../language/countWords";
import { phraseAmong } from "../../language/familyPhrases";
import { everywhere, pattern } from "../../language/patterns";
import { wordsOf } from "../../language/words";
import { theOnly } from "../../values/lists";
import { onceForText } from "../../values/once";
import { withoutPlaceNumbers } from "../rows/titles";
import { ABOUT_ABOVE } from "../rows/turnedDown";
import { saysNothing } from "../text/saysNothing";
import { codesIn } from "../text/tokens";
import { workingText } from "../text/workingText";

/** What a row counts that names no item. */
export interface LoneCount {
  /** As it is written, without what is said beside it. Null where there are several. */
  readonly count: string | null;
  /** Every item has that anyway. */
  readonly isOne: boolean;
  /** The one beside it, those below "Unit A - 4 units" up to the next place, or all of the list: "x 3 kitchens" */
  readonly about: "row" | "section" | "list";
  /** They are below it. */
  readonly leads: boolean;
  /** "Need 2 of those" */
  readonly pointsAbove: boolean;
}

const NUMBER = everywhere`${APART}(?:x ?)?(?:\d+(?:[.,/]\d+)?(?!\d| ?(?:${SIZE_UNIT}))|(?!(?<=\b(?:next|old|new|this|that|the|last|other|each) )one)(?:${SPELLED_NUMBER}|(?:pair|couple|both|twice|double)\b))`;
/** '24" - 2' has an item's size. */
const SIZED = /\d ?(?:"|''|inch)/;
const DWELLING =
  /(?:kitchen(?:ette)?|bath(?:room)?|(?:rest)?room|unit|apartment|apt|house|home|floor|building|condo|station)/;
const OF_ALL = pattern`\b(?:each(?! side| end)|every|everything|all|both|twice|double|multiply|times|${DWELLING}s?)\b`;
/** "3 identical kitchens", "2 of each", counts for a whole list, and a place's count in its title: "Laundry room (x4)" */
const COUNTS_SEVERAL = pattern`${NUMBER} of each\b|\b(?:quantities|counts)\b.*\d|\b\d, ?\d, ?\d\b|${NUMBER} (?:[a-z]+ ){0,2}${DWELLING}s\b|\b${DWELLING}s?\b.*(?:[(x*]|\W-) ?\d+ ?(?:${UNIT}|x)?\)?\W*$`;

/** "Qty 2 / Room: bath" */
const LABELLED = /^\W*(?:qty|quantity)\W{0,3}(\d{1,3}) *(?:$|[/|$])/;
/** "11. DW" and "2 br", and the letter of "A - 4" */
const NOT_COUNTED = /^[a-z](?= ?[-:=] ?[1-8]$)|#\d+\b|^\W*\d+[.)] |\b\d ?(?:br|bed(?:room)?s?)\b/g;

export function namesPlace(text: string): boolean {
  return pattern`\b${DWELLING}s?\b`.test(asciiFold(text));
}

/** Null for a row that names an item or counts nothing, or something else. */
export const loneCount = onceForText((text: string): LoneCount | null => {
  const folded = asciiFold(text).replace(NOT_COUNTED, " ");
  const working = withoutPlaceNumbers(workingText(folded)).replace(COUNT_LABEL, "");
  const numbers = LABELLED.exec(folded)?.slice(1) ?? working.match(NUMBER) ?? [];
  const countsSeveral = COUNTS_SEVERAL.test(folded);
  if (numbers.length === 0 || codesIn(working).length > 0 || phraseAmong(wordsOf(working))) return null;
  if (SIZED.test(working) || /\btotals\b/.test(working) || (ABOUT_ABOVE.test(text) && !countsSeveral)) return null;
  const words = (LABELLED.test(folded) ? "" : working).replace(NUMBER, " ").match(/[a-z]+/g) ?? [];
  const isPlain = words.every(word => /^(?:as|too)$/.test(word) || OF_ALL.test(word) || saysNothing(word));
  const isCount = numbers.length === 1 || numbers.every(number => !/\d\d/.test(number));
  if (!countsSeveral && !(isPlain && isCount)) return null;
  const pointsAbove = /\b(?:those|these|them|that one)\b(?!.*:)/.test(working);
  const isTitle = pattern`${DWELLING}.*${NUMBER}`.test(folded);
  return {
    count: theOnly(numbers) ?? (pointsAbove ? (numbers[0] ?? null) : null),
    isOne: numbers.every(number => /^(?:x ?)?(?:1|one)$/.test(number)),
    about: isTitle ? "section" : countsSeveral || (OF_ALL.test(folded) && !LABELLED.test(folded)) ? "list" : "row",
    leads: isTitle || /:\W*$/.test(text),
    pointsAbove,
  };
});
