import { NUMBER_WORD } from "../../language/countWords";
import { everywhere, pattern } from "../../language/patterns";
import { COMPARED, NOT_THAT } from "../rows/turnedDown";
import { workingText } from "../text/workingText";

/** Words that change what was ordered before: "swap the W1830 for a W2130", "the W3030 should be 4", "drop the B24". */
const CHANGES = pattern`\b(?:replace|swap|chang|exchang|switch|increas|reduc|decreas|eliminat|remov|delet|cancel)|\b(?:make the|should be|${COMPARED}|no longer|after all|drop (?!off|ship)|lose|scratch|strike|minus|less|fewer|cut the|only(?= (?:\d|an?|one|two)\b)|rid of|send back|take\b(?=.{0,30} (?:off|out)\b)|skip|omit|forget|without|${NOT_THAT})`;
const COMPARES = pattern`\b(?:${COMPARED})\b`;
const ORDERS = /\b(?:add|get|order|need|send|put|want|give|plus|quote|also)\b/;
/** Such a word with all text before the item that it changes, even if that has a quantity: "remove another (2 B24)". */
const CHANGES_NEXT = everywhere`(?:${CHANGES})[a-z]*(?: (?:the|my|our|your|those|these|this|that|all|both|of|out|off|from|to|down|more|other|another|need|want)\b)*`;
/** Text behind a counted item that is changed: "3 B24 instead of 2", "2 B24 removed". */
const CHANGED_BEFORE =
  /^ (?:(?:instead of|rather than) (?:the )?(?:\d|one|two|three)\b(?! [a-z]+\d)|(?:(?:is|are|can be) )?(?:removed|deleted|cancell?ed|less|fewer)\b)/;
const CLAUSE_END = /(?<=[,;:.!?()])\s|\s(?=(?:[-–—&+]|and|but|then|plus|so|also)\s)/;
/** Code with its quantity, if it has one. "The 2 B24" are those that were ordered before. */
const ITEM = everywhere`(?:(?<!\b(?:the|those|these|my|our) )(?<![\w.])((?:\d\d?|an?|${NUMBER_WORD})(?: ?x)?) (?:(?!the |those |these |my |our |of |for |in |by )[a-z]+ ){0,2})?(?<![\w-])([a-z]{1,5}-?\d[\w-]*(?:\.\d+)?)(?: ?\(?(x ?\d))?`;

/**
 * Codes that a text changes or removes instead of ordering them: the B24 of "swap the B24 for 2 B27". `isBelowChange`:
 * the title above says so.
 */
export function changedCodes(text: string, isBelowChange: boolean): ReadonlySet<string> {
  const changed = new Set<string>();
  let isChanging = isBelowChange;
  for (const clause of workingText(text).split(CLAUSE_END)) {
    const isChange = CHANGES.test(clause);
    if (!isChange && ORDERS.test(clause)) isChanging = isBelowChange;
    const ends = Array.from(clause.matchAll(CHANGES_NEXT), ({ 0: words, index }) => index + words.length + 1);
    for (const { 0: found, 1: count, 2: code = "", 3: countBehind, index } of clause.matchAll(ITEM)) {
      const isCounted = (count ?? countBehind) !== undefined;
      const isNew = isCounted && !ends.includes(index) && !CHANGED_BEFORE.test(clause.slice(index + found.length));
      if (isChange) isChanging = !isNew;
      if (isChanging) changed.add(code.replace(/s$/, "")); // B30s → B30
    }
    if (/[.!?]$/.test(clause) || COMPARES.test(clause)) isChanging = isBelowChange;
  }
  return changed;
}

export function speaksOfChange(text: string): boolean {
  return CHANGES.test(text);
}
