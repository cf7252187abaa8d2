import { TAKE_AWAY } from "../words/clauses";
import { phrases, type Words, wordSet } from "../words/phrases";
import type { Cue } from "./amountCues";
import { isItemWord, type SaidNumber } from "./amountNumbers";
import type { AmountField } from "./amounts";
import { isNumber } from "./amountText";

const NOS = wordSet(
  "no, not, never, don't, doesn't, didn't, isn't, wasn't, won't, can't, ain't, without, neither, skip, forget, cancel",
);
/** They take a charge away, but no amount: "drop 10 percent" gives a discount. */
const GIVING_UP = phrases(`${TAKE_AWAY}|(waiv|absorb)*|lost|comp|free|complimentary|eat|eating`);
/** After a charge's name: "the delivery has been waived", "the discount no longer applies". */
const IS_OFF = wordSet(
  "free, waived, complimentary, gone, removed, dropped, cancelled, canceled, withdrawn, off, out, go, no",
);
/** "The tax out there." */
const LEADS_ON = wordSet("to, there, here");
const HELPING = wordSet("comes, will, is, are, was, has, have, been, gets, be, now, can, to, should");
/** What a "no" is about when it comes before them: "don't change the delivery", "no more than 150". */
const OTHER_MATTERS = wordSet(
  "change, changes, changing, touch, raise, lower, sure, problem, worries, idea, matter, than, is, are, yet, just",
);
/** Before a "no" they tell how things were. */
const HAD = wordSet("had, was, were");
/** "Too much", "too generous". */
const TOO = wordSet("much, high, low, expensive, generous, little, cheap");
const DETERMINERS = wordSet("the, that, this, his, her, their, our, any");

/** A clause, as far as it may call something off. */
export interface NoClause {
  readonly words: Words;
  readonly numbers: readonly SaidNumber[];
  readonly cues: readonly Cue[];
  /** A "no" of the clause before holds on. */
  readonly carriesNo: boolean;
}

/** "No delivery fee", "waive the 150 delivery", "delivery is free". */
export function isChargeOff(cue: Cue, clause: NoClause): boolean {
  const { words, numbers, carriesNo } = clause;
  const next = words[cue.last + 1] ?? "";
  // "Drop the delivery by 40", or from 200 to 160.
  if (next === "by" || (next === "not" && isNumber(words[cue.last + 2]))) return false;
  if (!cue.isName || saysOff(words.slice(cue.last + 1))) return cue.isName;
  // "Drop delivery to 150", "no, delivery is 150".
  if (isNumber(next)) return false;
  const start = numbers.find(number => isOwnNumber(number, cue, words))?.start ?? cue.place;
  if (carriesNo) return numbers.length === 0 || isKnown(start, words);
  return isTurnedDown(start, [cue.field], clause, true);
}

/** "The delivery has been waived", but not "the delivery out to the island". */
function saysOff(after: readonly string[]): boolean {
  const place = after.findIndex(word => !HELPING.has(word));
  return IS_OFF.has(after[place] ?? "") && !LEADS_ON.has(after[place + 1] ?? "");
}

/** "Don't charge 150", "the 10 percent discount" after "drop". */
export function isAmountOff(number: SaidNumber, fields: readonly AmountField[], clause: NoClause): boolean {
  const isOfChargeOff = clause.cues.some(cue => isOwnNumber(number, cue, clause.words) && isChargeOff(cue, clause));
  return isOfChargeOff || isTurnedDown(number.start, fields, clause, isKnown(number.start, clause.words));
}

/** A second "no" takes back the first: "don't forget the delivery". */
function isTurnedDown(
  start: number,
  fields: readonly AmountField[],
  { words, cues }: NoClause,
  countsGivingUp: boolean,
): boolean {
  const isOther = (place: number) =>
    cues.some(cue => cue.place === place && cue.isName && !fields.includes(cue.field)) ||
    [isNumber, isItemWord, (word: string) => OTHER_MATTERS.has(word)].some(test => test(words[place] ?? ""));
  let isOff = false;
  for (let place = start - 1; place >= 0 && !isOther(place); place -= 1) {
    const word = words[place] ?? "";
    if (NOS.has(word) || (countsGivingUp && GIVING_UP.test(word))) isOff = !isOff;
  }
  return isOff;
}

/** "I had no tax on this" tells how it was. */
export function isToldOff({ place }: Cue, words: Words): boolean {
  const no = words.lastIndexOf("no", place);
  return no >= place - 2 && HAD.has(words[no - 1] ?? "");
}

/** "15 percent is too much." */
export function isTooMuch({ end }: SaidNumber, words: Words): boolean {
  const too = words.indexOf("too", end);
  return too > end && TOO.has(words[too + 1] ?? "") && !words.slice(end + 1, too).some(isNumber);
}

/** "Bring the total down to an even 500" says no discount. */
export function isNewTotal({ start }: SaidNumber, words: Words): boolean {
  const before = words.slice(0, start);
  return before.includes("total") && before.slice(-3).includes("to");
}

/** "150 delivery", "10 percent discount". */
export function isOwnNumber({ end }: SaidNumber, { place }: Cue, words: Words): boolean {
  return end + 1 === place || (end + 2 === place && words[end + 1] === "percent");
}

/** "The 150" was talked about before. */
export function isKnown(start: number, words: Words): boolean {
  return DETERMINERS.has(words[start - 1] ?? "");
}
