import { TAKE_AWAY } from "../words/clauses";
import { phrases, type Words, wordSet } from "../words/phrases";
import type { Cue } from "./amountCues";
import { isItemWord, type SaidNumber } from "./amountNumbers";
import type { AmountField } from "./amounts";
import { isNumber } from "./amountText";

const NOS = wordSet(
  "no, not, never, don't, doesn't, didn't, isn't, wasn't, won't, can't, ain't, without, neither, skip, forget, cancel",
);
/** Words that cancel the charge after them, as in "drop the delivery". But "drop 10 percent" gives a discount. */
const GIVING_UP = phrases(`${TAKE_AWAY}|(waiv|absorb)*|lost|comp|free|complimentary|eat|eating`);
/** Words that cancel the charge named before them: "the delivery has been waived". */
const IS_OFF = wordSet(
  "free, included, waived, complimentary, gone, removed, dropped, cancelled, canceled, withdrawn, off, out, go, no",
);
/**
 * Words that show that a charge isn't cancelled by the word before them. "The tax is out" cancels the tax, but "the tax
 * out there" doesn't.
 */
const LEADS_ON = wordSet("to, there, here");
const HELPING = wordSet("comes, will, is, are, was, has, have, been, gets, be, now, can, to, should");
/** Words after a "no" or "don't" that show that the charge isn't cancelled: "don't change the delivery". */
const OTHER_MATTERS = wordSet(
  "change, changes, changing, touch, raise, lower, sure, problem, worries, idea, matter, than, is, are, yet, just",
);
/** Words before a "no" that tell of the past, so that nothing is cancelled: "I had no tax on this". */
const HAD = wordSet("had, was, were");
/** Words after "too" that reject an amount: "15 percent is too much". */
const TOO = wordSet("much, high, low, expensive, generous, little, cheap");
const DETERMINERS = wordSet("the, that, this, his, her, their, our, any");

/** Clause of a request, with its numbers and the words that tell what they are for. */
export interface AmountClause {
  readonly words: Words;
  readonly numbers: readonly SaidNumber[];
  readonly cues: readonly Cue[];
  /** True if a "no" from the previous clause still applies: "no discount and delivery fee". */
  readonly carriesNo: boolean;
}

/** Whether a clause cancels a charge: "no delivery fee", "waive the 150 delivery", "delivery is free". */
export function isChargeOff(cue: Cue, clause: AmountClause): boolean {
  const { words, numbers, carriesNo } = clause;
  const next = words[cue.last + 1] ?? "";
  // "Drop the delivery by 40" lowers the fee but doesn't cancel it.
  if (next === "by" || (next === "not" && isNumber(words[cue.last + 2]))) return false;
  if (!cue.isName || saysOff(words.slice(cue.last + 1))) return cue.isName;
  // "Drop delivery to 150" sets a new fee, but "drop delivery 2 b30" doesn't.
  if (numbers.some(({ start }) => start === cue.last + 1)) return false;
  const start = numbers.find(number => isOwnNumber(number, cue, words))?.start ?? cue.place;
  if (carriesNo) return numbers.length === 0 || isKnown(start, words);
  return isTurnedDown(start, [cue.field], clause, true);
}

/** Whether the words after a charge cancel it: "has been waived", but not "out to the island". */
function saysOff(after: readonly string[]): boolean {
  const place = after.findIndex(word => !HELPING.has(word));
  return IS_OFF.has(after[place] ?? "") && !LEADS_ON.has(after[place + 1] ?? "");
}

/** Whether a clause rejects an amount: "don't charge 150", "drop the 10 percent discount". */
export function isAmountOff(number: SaidNumber, fields: readonly AmountField[], clause: AmountClause): boolean {
  const isOfChargeOff = clause.cues.some(cue => isOwnNumber(number, cue, clause.words) && isChargeOff(cue, clause));
  return isOfChargeOff || isTurnedDown(number.start, fields, clause, isKnown(number.start, clause.words));
}

/** Whether an odd number of negations precedes the amount or charge. Two cancel out: "don't forget the delivery". */
function isTurnedDown(
  start: number,
  fields: readonly AmountField[],
  { words, cues }: AmountClause,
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

/** True if a "no" only tells of the past: "I had no tax on this". */
export function isToldOff({ place }: Cue, words: Words): boolean {
  const no = words.lastIndexOf("no", place);
  return no >= place - 2 && HAD.has(words[no - 1] ?? "");
}

/** True if the user rejects the amount: "15 percent is too much". */
export function isTooMuch({ end }: SaidNumber, words: Words): boolean {
  const too = words.indexOf("too", end);
  return too > end && TOO.has(words[too + 1] ?? "") && !words.slice(end + 1, too).some(isNumber);
}

/** True for the new total in "bring the total down to an even 500", which isn't a discount of 500. */
export function isNewTotal({ start }: SaidNumber, words: Words): boolean {
  const before = words.slice(0, start);
  return before.includes("total") && before.slice(-3).includes("to");
}

/** Whether the number comes right before the charge: "150 delivery", "10 percent discount". */
export function isOwnNumber({ end }: SaidNumber, { place }: Cue, words: Words): boolean {
  return end + 1 === place || (end + 2 === place && words[end + 1] === "percent");
}

/** True for "the 150", which refers to an amount mentioned before. */
export function isKnown(start: number, words: Words): boolean {
  return DETERMINERS.has(words[start - 1] ?? "");
}
