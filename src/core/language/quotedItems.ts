import { COMPARED, NOT_THAT } from "./changingWords";
import { NUMBER_WORD } from "./countWords";
import { everywhere, pattern } from "./patterns";

/** What a customer says of an item that is on their quote. Nothing if they order more of it. */
export type SaidOfQuoted = "changes" | "keeps";
/** In "remove 1 B24, 2 B30 and 1 SB36", all counted items are removed. In "swap the B24, 2 B30", the B30s are ordered. */
type Verb = SaidOfQuoted | "removes" | null;

/** Words that take an item off the quote, and those that follow it: "remove 1 B24, 2 B30 and 1 SB36". */
const REMOVES = pattern`\b(?:eliminat|remov|delet|cancel|drop (?!off|ship)|lose|scratch|strike|rid of|send back|skip|omit|forget|without|against|take\b(?=.{0,30} (?:off|out)\b)|${NOT_THAT})`;
/** Words that change an item: "swap the W1830 for a W2130", "the W3030 should be 4", "the B33 won't fit". */
const CHANGES = pattern`${REMOVES}|\b(?:replace|swap|chang|exchang|switch|increas|reduc|decreas|make the|should be|${COMPARED}|no longer|after all|minus|less|fewer|cut the|only(?= (?:\d|an?|one|two)\b)|wrong|too (?:big|small|wide|narrow|tight|high|tall|low|deep|long|short)\b|(?:won'?t|does ?n'?t|will not|does not) (?:fit|work))`;
const KEEPS =
  /\b(?:keep|stays?|remains?|unchanged|still (?:want|need)|as (?:is|quoted|planned|they are)|like (?:it is|they are)|(?:is|are|looks?) (?:all |still |just )?(?:right|fine|good|ok|okay|correct|perfect|great))\b/;
const ORDERS = /\b(?:add|get|order|need|send|put|want|give|plus|quote|also)\b/;
/** Such a word with all text up to the item that it changes: "remove another (2 B24)". */
const UP_TO_ITEM = everywhere`(?:${CHANGES})[a-z]*(?: (?:the|my|our|your|those|these|this|that|all|both|of|out|off|from|to|down|more|other|another|need|want|order|quote)\b)*`;
/** Text behind an item that is changed, though it has a quantity: "3 B24 instead of 2", "2 B24 removed". */
const CHANGED_BEFORE =
  /^ (?:(?:instead of|rather than) (?:the )?(?:\d|one|two|three)\b(?! [a-z]+\d)|(?:(?:is|are|can be) )?(?:removed|deleted|cancell?ed|less|fewer)\b)/;
const EXCHANGED = /^ (?:with|for|to|into|by)\b/;
const CLAUSE_END = /(?<=[,;:.!?()])\s|\s(?=(?:[-–—&+]|and|but|then|plus|so|also)\s)/;
/** Code with "the" or its quantity before it. "The 2 B24" were ordered before, and "2 B24" are ordered now. */
const ITEM = everywhere`(?<![\w.])(?:(the|those|these|that|this|both|my|our|your|his|her)\s)?(?:((?:\d\d?|an?|${NUMBER_WORD})(?: ?x)?) (?:(?!the |those |these |my |our |of |for |in |by )[a-z]+ ){0,2})?(?<![\w-])([a-z]{1,5}-?\d[\w-]*(?:\.\d+)?)(?: ?\(?(x ?\d))?`;

/**
 * Finds what a text says of quoted items, by their codes: "swap the B24 for 2 B27, the B30 is fine" changes the B24, keeps
 * the B30 and orders 2 B27. `isBelowRemoval`: a title above says "Remove:".
 */
export function saidOfQuoted(text: string, isBelowRemoval: boolean): ReadonlyMap<string, SaidOfQuoted> {
  const said = new Map<string, SaidOfQuoted>();
  const title = isBelowRemoval ? "removes" : null;
  let before: Verb = title;
  for (const clause of text.split(CLAUSE_END)) {
    const own = verbIn(clause);
    if (own === null && ORDERS.test(clause)) before = title;
    const ends = Array.from(clause.matchAll(UP_TO_ITEM), ({ 0: words, index }) => index + words.length);
    let isSaid = ends[0] !== undefined && !/\w/.test(clause.slice(ends[0])); // "Remove: 1 B24, 2 B27"
    for (const { 0: found, 1: known, 2: count, 3: code = "", 4: countBehind, index } of clause.matchAll(ITEM)) {
      const behind = clause.slice(index + found.length);
      const isCounted = !known && (count ?? countBehind) !== undefined;
      const isChanged = ends.includes(index - 1) || CHANGED_BEFORE.test(behind);
      const isExchanged = before === "changes" && EXCHANGED.test(behind); // "one B24 with a B27 and one B30 with a B33"
      let verb: Verb = null;
      if (own === "keeps" || (own && (!isCounted || isChanged))) verb = own;
      else if (!own && (!isCounted || isExchanged || before === "removes")) verb = before ?? (known ? "keeps" : null);
      if (verb) said.set(code.replace(/s$/, ""), verb === "keeps" ? "keeps" : "changes"); // B30s → B30
      isSaid ||= verb !== null;
    }
    if (own) before = isSaid ? own : null;
    if (/[.!?]$/.test(clause)) before = title;
  }
  return said;
}

function verbIn(clause: string): Verb {
  if (REMOVES.test(clause)) return "removes";
  if (CHANGES.test(clause)) return "changes";
  return KEEPS.test(clause) ? "keeps" : null;
}

export function speaksOfChange(text: string): boolean {
  return CHANGES.test(text);
}
