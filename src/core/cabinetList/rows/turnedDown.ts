import { asciiFold } from "../../language/asciiFold";
import { NUMBER_WORD, wholeCount } from "../../language/countWords";
import { NARROWEST_CABINET } from "../../language/families";
import { phraseAmong } from "../../language/familyPhrases";
import { everywhere, pattern } from "../../language/patterns";
import { wordsOf } from "../../language/words";

/** What stands under such a title may not be wanted: "Already have:", "REMOVE", "Option B". */
export const TURNED_DOWN =
  /(?:(?:not|no longer) (?:need(?:ed)?|want(?:ed)?|required)|removed?|deleted?|deduct|returns?|returned|cancell?ed|credits?|omit(?:ted)?|existing|optional|on hold|later|by others|(?:we |i )?(?:already )?(?:have|got|bought|ordered)(?: already)?|(?:do not|don'?t) (?:need|order|want|quote)|(?:option|alternate|alt)(?: ?#?\d| [a-z]\b)?(?:,? [a-z]+)?)/;

/** "Cancelled by client" */
export const ONLY_TURNED_DOWN = pattern`^\W*(?:${TURNED_DOWN}|no)(?:\W*$| (?:by|per|as|since|because|it|this|any ?more|after all|now)\b)`;

const STRUCK_OUT = /~~[^~]*~~/g;
/** "W2436 -> W2442" and "W2436 changed to W2442" */
const CHANGED_TO =
  /now|becomes|should (?:be|have been)(?: an?)?|(?:is |was |got )?(?:change|switch|upgrade|replace|swap)(?:p?e?d)? (?:to|by|with|for)/;
const ARROW = new RegExp(
  pattern` ?(?:[-=]{1,3}>|→|>(?<=[a-z]\d{1,6} ?>)(?= ?[a-z]+\d)) ?|(?<=\d[a-z]?)(?: -)? ${CHANGED_TO} (?=(?:\d\d? )?[a-z]+\d)`,
  "gi",
);
/** "SB33 instead of the SB36" */
const COMPARED =
  /instead of|rather than|in (?:place|lieu) of|replaces|replacing|previously|formerly|(?:up|down|changed) from/;
/** "delete W3018" and "W3018 (deleted)" */
const DROPPED = /(?:void|skip|omit(?:ted)?|cancel|delete|remove|deduct|credit for)(?:[lpt]?ed|d)?\b/;
/** A clause begins after a sign, and before a word that turns against what was said or compares with it. */
const CLAUSE_START = new RegExp(
  pattern`(?<=[,;:()[\t])|(?<=\. )|(?= (?:--?|[–—/]) )|(?= (?:but|and|not|${COMPARED}|like|same as|to match|scratch that|make (?:it|that)|do|use|now|(?:i|we|he|she|they)(?:'d| would| wants?| needs?))\b)|(?<!\b(?:item|part|po|order|model))(?= no\b)|(?<=\d[a-z]?)(?= (?!deduct)${DROPPED}\W*$)`,
  "i",
);
const LEAD_IN = /^[\W_]*(?:(?:and|but|so|also|please|just|ok|then|we|i|you|they|he|she|it|can|will) )*/;
/** "not sure" and "not assembled" say something of the item, and "no 3" its number. */
const NOT_THAT =
  /no (?!thanks|\d|[a-z]+\d)|not (?!sure|yet|too|only|all|needed|used|included|(?:pre-?)?assem)|(?:do not|don'?t|won'?t) (?:be )?(?:need|want)/;
const REFUSED = pattern`${LEAD_IN}(?:${NOT_THAT}|${DROPPED}|(?:${COMPARED}|was|except|forget|never ?mind|(?:leave|take) (?:the [^ ]+ )?(?:out|off)|without|w/o)\b)`;
/** Somebody else sees to it. */
const THEIRS =
  /by (?:others?|owner|customer)|(?:handled|done|taken care of) by|(?:customer|owner)[ -](?:supplied|furnished|provided)|provides|supplies|furnishes|n\.?i\.?c/;
const UNWANTED = pattern`\b(?:${THEIRS}|not needed|not used|no thanks|none|nothing?|n/a)\b`;
const CORRECTS =
  /oops|edit|update|(?:hang|hold) on|sorr?y|wait|scratch that|i meant?|make (?:it|this|that|them|those)(?: an?)?|actually|correction|changed to/;
const CORRECTION = pattern`^[\W_]*((?:[a-z']+ ){0,4}(?:chang|swap|replac|switch|trad|exchang)(?:ed?|p?ed|p?ing)? .{1,60}? (?:to|for|with) )?(?:no\b(?! thanks)[\s,]*)?(?:${CORRECTS}\b[\s,:]*)*`;
/** How a row begins that corrects the one above it: "Sorry, W3042", "2? There's only 1 spot". */
export const ABOUT_ABOVE = new RegExp(pattern`^\W*(?:no,|(?:not )?\d\d?\?|(?:no,? )?${CORRECTS}\b)`, "i");

const NUMBER = everywhere`\d+|\b${NUMBER_WORD}`;
const ONLY_NUMBER = pattern`^\W*(?:x ?)?(\d+|${NUMBER_WORD})\W*$`;

/** A correction is about one of the last so many clauses. */
const JUST_SAID = 4;

/** What a clause does to the row. */
type Kind = "orders" | "refuses" | "corrects" | "ends all";

/** A row's text without what it turns down: "W3336" of "W3336 not W3036", and nothing of "skip the wine rack". */
export function withoutTurnedDown(text: string): string {
  let kept: string[] = [];
  let before: Kind = "orders";
  /** How the row begins to correct the one above. That stays, as a doubt. */
  let opening = "";
  for (const clause of text.replace(STRUCK_OUT, "").replace(ARROW, ", make it ").split(CLAUSE_START)) {
    const folded = asciiFold(clause);
    if (before === "ends all" && !/^ ?(?:but|and)\b/.test(folded)) continue;
    const [correction = "", exchange] = CORRECTION.exec(folded) ?? [];
    const by = clause.slice(correction.length);
    before = kindOf(folded, correction, before, kept);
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
    (before === "refuses" && /^ and\b(?! \d)/.test(clause));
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
  return (rest !== clause && !/\w/.test(rest)) || ONLY_TURNED_DOWN.test(clause);
}

/** "B27 - no, B30" is B30, and "B27, sorry for the rush" stays B27. "B27 x 2, make it 3" has another count, and "B27, no, 30" another size. */
function corrected(kept: readonly string[], by: string): string[] {
  const number = ONLY_NUMBER.exec(asciiFold(by))?.[1];
  if (!number) return /\d/.test(by) || phraseAmong(wordsOf(asciiFold(by))) ? [by] : [...kept, ` ${by}`];
  const lastOf = (clause: string) =>
    [...asciiFold(clause).matchAll(NUMBER)].findLast(([old]) => isSize(old) === isSize(number));
  const place = kept.findLastIndex((clause, place) => place >= kept.length - JUST_SAID && lastOf(clause));
  const clause = kept[place] ?? "";
  const old = lastOf(clause);
  if (!old) return [...kept, ` ${number}`];
  return kept.with(place, clause.slice(0, old.index) + number + clause.slice(old.index + old[0].length));
}

function isSize(number: string): boolean {
  return (wholeCount(number) ?? 0) >= NARROWEST_CABINET;
}
