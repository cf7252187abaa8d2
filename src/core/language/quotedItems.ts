import { COMPARED, NOT_THAT } from "./changingWords";
import { NUMBER_WORD } from "./countWords";
import { LETTER_CODE } from "./families";
import { everywhere, pattern } from "./patterns";

/** What a customer says of an item that is on their quote. Nothing if they order more of it. */
export type SaidOfQuoted = "changes" | "keeps";
/** In "remove 1 B24, 2 B30 and 1 SB36", all counted items are removed. In "swap the B24, 2 B30", the B30s are ordered. */
type Verb = SaidOfQuoted | "removes" | null;

/** Words before an item that they take off: "remove 1 B24", "leave the B24 out", "no SB36". */
const REMOVES = pattern`\b(?:eliminat|remov|delet|cancel|drop(?! (?:off|ship))|lose|scratch|strike|rid of|send back|return|hold (?:the|off)|skip|omit|(?<!don'?t )forget|without(?= (?:the |an? )?[a-z]{1,4}\d)|against|(?:take|leave)\b(?=.{0,30} (?:off|out)\b)|(?<!(?:item|part|art|model)\.? )no (?=[a-z]{1,5}\d)|${NOT_THAT})`;
/** Words behind such an item: "the B24 can go", "isn't needed". */
const GOES =
  /\b(?:(?:can|has to|have to|must|should) go|(?:not|isn'?t|aren'?t|no longer) (?:needed|wanted|required))\b/;
/** Words before an item that they change: "swap the W1830 for a W2130", "only 2 B24", "SB33 instead of the SB36". */
const CHANGES = pattern`\b(?:replace|swap|chang|upgrad|split|exchang|switch|increas|reduc|decreas|double (?:the|that|my|our)|make (?:the|it|that|them|those)|${COMPARED}|minus|less|fewer|cut the|(?:there|it|that) should (?:only )?be|only(?= (?:\d|an?|one|two)\b)|(?:only|just)(?= (?:need |want )?(?:the (?=[a-z]{1,5}\d|\d)|(?:\d|one|two) of )))`;
/** Words behind such an item: "the W3030 should be 4", "the B33 won't fit", "can the SB36 be an SB33". */
const IS_ODD =
  /\b(?:(?:should|needs? to|has to|have to) be|be an? (?=[a-z]+\d)|no longer|after all|wrong|too (?:big|small|wide|narrow|tight|high|tall|low|deep|long|short)|(?:won'?t|does ?n'?t|will not|does not) (?:fit|work))/;
/** Words that leave an item as it is: "keep the B24", "the B24 is fine", "does the B24 have a drawer". */
const KEEPS =
  /\b(?:keep|stays?|remains?|unchanged|still (?:want|need)|as (?:is|quoted|planned|they are)|like (?:it is|they are)|(?:is|are|looks?) (?:all |still |just )?(?:right|fine|good|ok|okay|correct|perfect|great))\b|(?<=\ds?) (?:fine|good|ok|okay)\b|^(?:and |but )?(?:is|are|do|does|did|will|where|what|how|when)\b.* the\b/;
const ORDERS = /\b(?:add|get|order|need|send|put|want|give|plus|quote)\b/;
/** Such a word with all text up to the item that it changes: "remove another (2 B24)". */
const UP_TO_ITEM = everywhere`(?:${REMOVES}|${CHANGES})(?:(?<! )[a-z]*)(?: ?(?:the|my|our|your|those|these|this|that|all|both|of|out|off|from|to|down|more|other|another|need|want|order|quote)\b)*`;
/** Text behind an item that is changed, though it has a quantity: "3 B24 instead of 2", "2 B24 removed". */
const CHANGED_BEFORE = pattern`^s?(?:[:,]? (?:- )?(?:x ?)?\d\d?)? (?:(?:instead of|rather than) (?:the )?(?:x ?)?(?:\d|${NUMBER_WORD})\b(?! [a-z]+\d)|(?:(?:is|are|can be) )?(?:removed|deleted|cancell?ed|less|fewer)\b)`;
const EXCHANGED = /^ (?:with|for|to|into|by)\b/;
const CLAUSE_END = /(?<=[,;:.!?()])\s(?!\d\d? instead)|\s(?=(?:[-–—&+](?! \d\d? instead)|and|but|then|plus|so|also)\s)/;
/** Code with "the" or its quantity before it. "The 2 B24" were ordered before, and "2 B24" are ordered now. */
const ITEM = everywhere`(?<![\w.])(?:(the|those|these|that|this|both|my|our|your|his|her)\s)?(?:((?:\d\d?|an?|${NUMBER_WORD})(?: ?x)?) (?:(?!the |those |these |my |our |of |for |in |by )[a-z]+ ){0,2})?(?<![\w-])((?:[a-z]{1,5}-)?[a-z]{1,5}-?\d[\w-]*(?:\.\d+)?|${LETTER_CODE})(?: ?\(?(x ?\d))?`;

/**
 * Finds what a text says of quoted items, by their codes: "swap the B24 for 2 B27, the B30 is fine" changes the B24, keeps
 * the B30 and orders 2 B27. `isBelowRemoval`: a title above says "Remove:".
 */
export function saidOfQuoted(text: string, isBelowRemoval: boolean): ReadonlyMap<string, SaidOfQuoted> {
  const said = new Map<string, SaidOfQuoted>();
  const title = isBelowRemoval ? "removes" : null;
  let before: Verb = title;
  const clauses = text.split(CLAUSE_END);
  for (const [place, clause] of clauses.entries()) {
    const [behind = ""] = clauses.slice(place + 1);
    const isSubject = /^and\b/.test(behind) && !/[,;:.!?]$/.test(clause); // "the B30" of "the B30 and the B24 are fine"
    const own: Verb = verbIn(clause) ?? (isSubject && !ORDERS.test(clause) && before === null ? verbIn(behind) : null);
    if (own === null && ORDERS.test(clause)) before = title;
    const ends = Array.from(clause.matchAll(UP_TO_ITEM), ({ 0: words, index }) => index + words.trimEnd().length);
    let isSaid = clause.slice(ends[0]) === ":"; // "Remove: 1 B24, 2 B27"
    for (const { 0: found, 1: known, 2: count, 3: code = "", 4: countBehind, index } of clause.matchAll(ITEM)) {
      const rest = clause.slice(index + found.length);
      const isCounted = !known && (count ?? countBehind) !== undefined;
      const isChanged =
        [index, index + found.indexOf(code)].some(start => ends.includes(start - 1)) || CHANGED_BEFORE.test(rest);
      const isExchanged = before === "changes" && EXCHANGED.test(rest); // "one B24 with a B27 and one B30 with a B33"
      const isMeant = !isCounted || (own ? isChanged && own !== "keeps" : isExchanged || before === "removes");
      const verb = isMeant ? (own ?? before) : null;
      if (verb) said.set(code.replace(/s$/, ""), verb === "keeps" ? "keeps" : "changes"); // B30s → B30
      isSaid ||= verb !== null;
    }
    if (own) before = isSaid ? own : null;
    if (/[.!?]$/.test(clause)) before = title;
  }
  return said;
}

function verbIn(clause: string): Verb {
  if (REMOVES.test(clause) || GOES.test(clause)) return "removes";
  if (CHANGES.test(clause) || IS_ODD.test(clause)) return "changes";
  return KEEPS.test(clause) ? "keeps" : null;
}

export function speaksOfChange(text: string): boolean {
  return ["removes", "changes"].includes(verbIn(text) ?? "");
}

/** True if a text clearly changes an earlier order. "I only need 2 B24" may be another customer's. */
export function isExchange(text: string): boolean {
  return /\b(?:swap|chang|remov|cancel|delet|instead of|take\b.{0,30} off|replac\w+ .{0,40} (?:with|by) )/i.test(text);
}
