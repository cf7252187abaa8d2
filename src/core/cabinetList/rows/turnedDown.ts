import { asciiFold } from "../../language/asciiFold";
import { NUMBER_WORD, wholeCount } from "../../language/countWords";
import { NARROWEST_CABINET } from "../../language/families";
import { aside } from "../../language/mentions";
import { everywhere, pattern } from "../../language/patterns";
import { wordsOf } from "../../language/words";
import { saysNothing } from "../text/saysNothing";
import { namesNoItem } from "./titles";

/** What stands under such a title may not be wanted: "Already have:", "REMOVE", "Option B". */
export const TURNED_DOWN =
  /(?:(?:not|no longer) (?:need(?:ed)?|want(?:ed)?|required)|removed?|deleted?|deduct|returns?|returned|cancell?ed|credits?|omit(?:ted)?|existing|optional|on hold|later|by others|(?:we |i )?(?:already )?(?:have|got|bought|ordered)(?: already)?|(?:do not|don'?t) (?:need|order|want|quote)|(?:(?:what|these|those|they|items?|the|all|already|was|were|stuff|things) )*(?:came|arrived|delivered|received|installed|on site|here)(?: (?:with|from|on|in|last|already|so far|today|yesterday|at)\b[^\d]{0,60})?|(?:option|alternate|alt)(?: ?#?\d| [a-z]\b)?(?:,? [a-z]+)?)/;

/** "Cancelled by client" */
export const ONLY_TURNED_DOWN = pattern`^\W*(?!opt|alt|on hold|later)(?:${TURNED_DOWN}|no)(?:\W*$| (?:by|per|as|since|because|it|this|any ?more|after all|now)\b)`;

const STRUCK_OUT = /~~[^~]*~~/g;
/** "W2436 -> W2442", "W2436 changed to W2442" and "W2436, hmm, better a W2442" */
const CHANGED_TO =
  /now|becomes|(?:should (?:be|have been)|better|on second thoughts?,?|wait,?)(?: an?| the)?|(?:is |was |got )?(?:change|switch|upgrade|replace|swap)(?:p?e?d)? (?:to|by|with|for)/;
const ARROW = new RegExp(
  pattern` ?(?:[-=]{1,3}>|→|>>?(?<=[a-z]\d{1,6} ?>>?)(?= ?[a-z]+\d)) ?|(?<=\d[a-z]?)(?: -|,? h+m+,?)? ${CHANGED_TO} (?=(?:\d\d? )?[a-z]+\d)`,
  "gi",
);
/** "SB33 instead of the SB36" */
const COMPARED =
  /instead of|rather than|in (?:place|lieu) of|replaces|replacing|previously|formerly|(?:up|down|changed) from/;
/** "delete W3018" and "W3018 (deleted)" */
const DROPPED = /(?:void|skip|omit(?:ted)?|cancel|delete|remove|deduct|credit for)(?:[lpt]?ed|d)?\b/;
/** A clause begins after a sign, and before a word that turns against what was said or compares with it. */
const CLAUSE_START = new RegExp(
  pattern`(?<=[,;:[\t]|\((?!\d\d?\))|(?<!\(\d\d?)\))|(?<=\. )|(?= (?:--?|[–—/]) )|(?= \+ )|(?= (?:but|and|then|not|${COMPARED}|like|same as|to match|scratch that|make (?:it|that)|do|use|now|give|put|send|order|(?:i|we|he|she|they)(?:'d| would| wants?| needs?))\b)|(?<!\b(?:item|part|po|order|model))(?= no\b)|(?<=\d[a-z]?)(?= (?!deduct)${DROPPED}\W*$)`,
  "i",
);
const LEAD_IN = /^[\W_]*(?:(?:and|but|so|also|please|just|ok|then|we|i|you|they|he|she|it|can|will) )*/;
/** "not sure" and "not assembled" say something of the item, and "no 3" its number. */
const NOT_THAT = pattern`no (?!thanks|\d|[a-z]+\d|${NUMBER_WORD})|not (?!sure|yet|too|only|all|needed|used|included|(?:pre-?)?assem)|(?:do not|don'?t|won'?t) (?:be )?(?:need|want)`;
const REFUSED = pattern`${LEAD_IN}(?:${NOT_THAT}|${DROPPED}|was (?=thinking|going|(?:(?:an?|the|\d) )?[a-z]+\d)|(?:${COMPARED}|except|forget|never ?mind|(?:leave|take) (?:the [^ ]+ )?(?:out|off)|without|w/o)\b)`;
/** Somebody else sees to it. */
const THEIRS =
  /(?:(?:supplied|provided|furnished) )?by (?:the )?(?:others?|owner|customer|client)|(?:handled|done|taken care of) by|(?:customer|owner)[ -](?:supplied|furnished|provided)|provides|supplies|furnishes|n\.?i\.?c/;
const UNWANTED = pattern`\b(?:${THEIRS}|(?:does not|doesn'?t|do not|don'?t) want (?:it|them|one)|not needed|no longer|not used|no thanks|none|nothing?|n/a)\b`;
const CORRECTS =
  /oops|edit|update|(?:hang|hold) on|sorr?y|wait|scratch that|i meant?|make (?:it|this|that|them|those)(?: an?)?|actually|correction|on second thoughts?|changed to/;
const CORRECTION = pattern`^[\W_]*((?:[a-z']+ ){0,4}(?:chang|swap|replac|switch|trad|exchang)(?:ed?|p?ed|p?ing)? .{1,60}? (?:to|for|with) )?(?:no\b(?! thanks)[\s,]*)?(?:${CORRECTS}\b[\s,:]*)*`;
/** How a row begins that corrects the one above it: "Sorry, W3042", "2? There's only 1 spot". */
export const ABOUT_ABOVE = new RegExp(pattern`^\W*(?:no,|(?:not )?\d\d?\?|(?:no,? )?${CORRECTS}\b)`, "i");

/** "Not the B12 and one B15" orders the B15. */
const OWN_COUNT = pattern`(?:\d|${NUMBER_WORD})\)?x? [a-z]|[a-z]\d+ ?x ?\d`;
const COUNT = pattern`(?<![\w.])(?:x ?)?(?:\d|an?|${NUMBER_WORD})(?![\w"'])`;
const CODE = /\b(?!x\d)[a-z]+\d[^\s,;]*/gi;

const NUMBER = everywhere`\d+|\b${NUMBER_WORD}`;
const ONLY_NUMBER = pattern`^\W*(?:x ?)?(\d+|${NUMBER_WORD})\W*$`;

/** A correction is about one of the last clauses, which would grow without end if it is corrected over and over. */
const JUST_SAID = { clauses: 4, letters: 100 };

/** What a clause does to the row. */
type Kind = "orders" | "refuses" | "corrects" | "ends all";

/** A row's text without what it turns down: "W3336" of "W3336 not W3036", and nothing of "skip the wine rack". */
export function withoutTurnedDown(text: string): string {
  let kept: string[] = [];
  let before: Kind = "orders";
  /** How the row begins to correct the one above. That stays, as a doubt. */
  let opening = "";
  const isRun = (text.match(/[^-=]>/g) ?? []).length > 1; // B24 > SB36 > B18
  const plain = text.replace(STRUCK_OUT, "").replace(ARROW, isRun ? ", " : ", make it ");
  for (const clause of plain.split(CLAUSE_START)) {
    const folded = asciiFold(clause);
    if (before === "ends all" && !/^ ?(?:but|and)\b/.test(folded)) continue;
    if (before === "corrects" && !/\d/.test(folded) && wordsOf(folded).every(saysNothing)) continue;
    const [correction = "", exchange] = CORRECTION.exec(folded) ?? [];
    const by = clause.slice(correction.length);
    // "3 B21, and change the B12 to a B18" has more than a correction.
    const isMore = /[a-z]\d/.test(exchange ?? "") && kept.some(each => /[a-z]\d/i.test(each));
    before = isMore ? "orders" : kindOf(folded, correction, before, kept);
    if (before === "ends all") kept = [];
    else if (before === "refuses") kept.push(/[,;)\t]$/.exec(clause)?.[0] ?? " ");
    else if (before === "orders") {
      if (!UNWANTED.test(folded)) kept.push(clause);
    } else {
      const isAboutAbove = !exchange && !kept.some(isWritten);
      if (isAboutAbove) opening += clause.slice(0, correction.length);
      if (isWritten(by)) {
        kept = isAboutAbove ? [by] : corrected(kept, by);
        before = "orders";
      }
    }
  }
  const rest = opening + kept.join("");
  return rest === text ? text : rest.replace(/^[\s,;:.)-]+|(?<![\s,;:(-])[\s,;:(-]+$/g, "");
}

function kindOf(clause: string, correction: string, before: Kind, kept: readonly string[]): Kind {
  const isRefused =
    REFUSED.test(clause) ||
    (/^ ?no /.test(clause) && !kept.some(isWritten)) ||
    (before === "refuses" && /^ and\b(?! (?:put|add|get|order|send))/.test(clause) && !OWN_COUNT.test(clause));
  const mayCorrect = !isRefused && (before === "corrects" || correction.includes("no"));
  if (mayCorrect || /[a-z]{3}/.test(correction)) return "corrects"; // a "no" alone may begin a refusal too
  // "B30, hinge: none" orders it.
  if (isUnwanted(clause)) return /\d.* [a-z]+:$/i.test(kept.join("")) ? "refuses" : "ends all";
  return isRefused ? "refuses" : "orders";
}

function isWritten(text: string): boolean {
  return /\S/.test(text);
}

/** "by others" and "deleted" are about all that the row has. */
function isUnwanted(clause: string): boolean {
  const rest = clause.replace(UNWANTED, "").replace(DROPPED, "");
  return (rest !== clause && (!/\w/.test(rest) || /^\W*no\b[^\d]*$/.test(rest))) || ONLY_TURNED_DOWN.test(clause);
}

/** "B27 - no, B30" is B30, and "B27, sorry for the rush" stays B27. "B27 x 2, make it 3" has another count, and "B27, no, 30" another size. */
function corrected(kept: readonly string[], by: string): string[] {
  const number = ONLY_NUMBER.exec(asciiFold(by))?.[1];
  if (!number) {
    if (namesNoItem(by)) return [...kept, ` ${by}`];
    const last = kept.findLastIndex(each => !namesNoItem(each));
    const old = (kept[last] ?? "").slice(0, JUST_SAID.letters).replace(/[,;]$/, "").replace(CODE, aside);
    const isCounted = COUNT.test(asciiFold(by)) || !COUNT.test(asciiFold(old));
    const others = kept.slice(0, Math.max(last, 0)).join("");
    return [others && `${others.replace(/[,;] *$/, "")}, `, isCounted ? by : `${old} ${by}`];
  }
  const lastOf = (clause: string) =>
    [...asciiFold(clause).matchAll(NUMBER)].findLast(([old]) => isSize(old) === isSize(number));
  const place = kept.findLastIndex((clause, place) => place >= kept.length - JUST_SAID.clauses && lastOf(clause));
  const clause = kept[place] ?? "";
  const old = lastOf(clause);
  if (!old) return [...kept, ` ${number}`];
  return kept.with(place, clause.slice(0, old.index) + number + clause.slice(old.index + old[0].length));
}

function isSize(number: string): boolean {
  return (wholeCount(number) ?? 0) >= NARROWEST_CABINET;
}
