import { asciiFold } from "./asciiFold";
import { NUMBER_WORD, wholeCount } from "./countWords";
import { NARROWEST_CABINET } from "./families";
import { phraseAmong } from "./familyPhrases";
import { everywhere, pattern } from "./patterns";
import { wordsOf } from "./words";

const STRUCK_OUT = /~~[^~]*~~/g;
/** A clause begins after a sign, and before a word that turns against what was said or compares with it. */
const CLAUSE_START =
  /(?<=[,;:()\t])|(?<=\. )|(?= - )|(?= (?:but|and|not|instead of|rather than|in place of|like|same as|to match|scratch that|i would|i'd|i want)\b)|(?<!\b(?:item|part|po|order|model))(?= no\b)/i;
const LEAD_IN = /^[\W_]*(?:(?:and|but|so|also|please|just|ok|then|we|i|you|they|he|she|can|will) )*/;
/** "not sure" and "not assembled" say something of the item, and "no 3" its number. */
const NOT_THAT =
  /no (?!\d|sorry|wait|[a-z]+\d)|not (?!sure|yet|too|only|all|needed|used|included|(?:pre-?)?assem)|(?:do not|don'?t|won'?t) (?:need|want)\b/;
const REFUSED = pattern`${LEAD_IN}(?:${NOT_THAT}|(?:instead of|rather than|in place of|was|skip|omit|except|forget|never ?mind|cancel|delete|remove|(?:leave|take) (?:out|off)|without)\b)`;
/** "already have", or that they are the wrong ones. */
const UNWANTED =
  /\b(?:by (?:others?|owner|customer)|not needed|not used|none|(?:customer|owner)[ -](?:supplied|furnished|provided)|(?:is|are) (?:out|gone|discontinued)\b|cancell?ed|n\.?i\.?c\b|already (?:have|has|got|bought|ordered|purchased|installed|picked up)|(?:have|has|got) (?:it|that|them|one|those|these) already|(?:is|was) (?:a |the )?(?:typo|mistake|wrong)|(?:is|are) too (?:small|big|large|wide|narrow|tall|short|deep))\b/;
/** "two trays for the base that we already have" */
const ORDERED_FOR = /\w.* (?:for|like|as|with|to) .*\balready\b/;
const PRONOUNS = /\b(?:we|i|they|he|she|it|that|them|one|those|these|this|so)\b/g;
const CORRECTION =
  /^[\W_]*(?:(?:change|swap|replace|switch) .{1,60}? (?:to|for|with) )?(?:no\b[\s,]*)?(?:(?:sorry|wait|scratch that|i mean|make (?:it|that)|actually)\b[\s,]*)*/;

const NUMBER = everywhere`\d+|\b${NUMBER_WORD}`;
const ONLY_NUMBER = pattern`^\W*(?:x ?)?(\d+|${NUMBER_WORD})\W*$`;

/** A correction is about one of the last so many clauses. */
const JUST_SAID = 4;

/** A row's text without what it turns down: "W3336" of "W3336 not W3036", and nothing of "skip the wine rack". */
export function withoutTurnedDown(text: string): string {
  let kept: string[] = [];
  /** What the clause before did to those after it. */
  let state: "refuses" | "corrects" | "ends all" | null = null;
  for (const clause of text.replace(STRUCK_OUT, "").split(CLAUSE_START)) {
    const folded = asciiFold(clause);
    const [correction = ""] = CORRECTION.exec(folded) ?? [];
    const by = clause.slice(correction.length);
    const isCorrection = state === "corrects" || /[a-z]/.test(correction);
    if (state === "ends all" && !/^ ?(?:but|and)\b/.test(folded)) continue;
    if (
      REFUSED.test(folded) ||
      (/^ ?no /.test(folded) && !kept.some(isWritten)) ||
      (state === "refuses" && /^ and\b(?! \d)/.test(folded))
    ) {
      kept.push(/[,;)\t]?$/.exec(clause)?.[0] ?? "");
      state = "refuses";
    } else if (isCorrection) {
      if (isWritten(by)) kept = corrected(kept, by);
      state = isWritten(by) ? null : "corrects";
    } else if (isUnwanted(folded)) {
      kept = [];
      state = "ends all";
    } else {
      if (!UNWANTED.test(folded) || ORDERED_FOR.test(folded)) kept.push(clause);
      state = null;
    }
  }
  const rest = kept.join("");
  return rest === text ? text : rest.replace(/\(\W*\)/g, "").replace(/^[\s,;:.)-]+|(?<![\s,;:(-])[\s,;:(-]+$/g, "");
}

function isWritten(text: string): boolean {
  return /\S/.test(text);
}

/** "by others" is about all that the row has. */
function isUnwanted(clause: string): boolean {
  return UNWANTED.test(clause) && !/\w/.test(clause.replace(UNWANTED, "").replace(PRONOUNS, ""));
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
