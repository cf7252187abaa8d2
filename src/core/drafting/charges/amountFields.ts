import { type Words, wordSet } from "../words/phrases";
import type { Cue } from "./amountCues";
import { changesAmount } from "./amountMeasure";
import { MONEY, type SaidNumber } from "./amountNumbers";
import type { AmountField } from "./amounts";

/** Words that show that a percentage isn't a discount: "a 50 percent deposit". */
export const OTHER_SHARES = wordSet("deposit, down, upfront, margin, markup, commission, fee, raise, increase, up");

export function isPercent(words: Words, { end }: SaidNumber): boolean {
  return words[end + 1] === "percent";
}

/**
 * For each number, the words such as "delivery" or "off" that may describe it. In "100 off delivery 80", "delivery"
 * describes the 80.
 */
export function cuesOfNumbers(
  numbers: readonly SaidNumber[],
  cues: readonly Cue[],
  words: Words,
): readonly (readonly Cue[])[] {
  let used = -1;
  return numbers.map((number, index) => {
    const { start, end } = number;
    const next = numbers[index + 1]?.start ?? Number.POSITIVE_INFINITY;
    const suited = isPercent(words, number) ? cues.filter(cue => takesPercent(cue, words)) : cues;
    const near = suited.filter(({ place, last }) => place > used && last < next);
    const own = near.filter(({ last }) => last !== next - 1);
    const before = near.findLast(({ last }) => last < start);
    const after = (own.length > 0 ? own : near).find(({ place }) => place > end);
    const isAfter = after && !(before && start - before.last <= after.place - end);
    used = isAfter ? after.last : end;
    return own.length > 0 ? own : suited;
  });
}

/** Guesses which charge or price a number is for, from nearby words such as "delivery" or "off". May return several. */
export function fieldsBy(cues: readonly Cue[], words: Words, number: SaidNumber): readonly AmountField[] {
  const { start, end } = number;
  // In "put it at 80 for delivery", the charge after "for" wins.
  const named = words[end + 1] === "for" && cues.find(({ isName, place }) => isName && place > end && place <= end + 3);
  if (named) return [named.field];
  const distances = cues.map(({ place, last }) => (last < start ? start - last : place - end));
  const least = Math.min(...distances);
  if (cues.length > 0) return [...new Set(cues.filter((_, at) => distances[at] === least).map(({ field }) => field))];
  if (isPercent(words, number)) return words.some(word => OTHER_SHARES.has(word)) ? [] : ["discount"];
  const around = words.slice(Math.max(start - 2, 0), end + 3);
  if (!around.some(word => word === "for" || MONEY.has(word))) return [];
  // "Assembled for 400" may give a price or the assembly fee.
  return words.includes("assembled") ? ["price", "assembly"] : ["price"];
}

/**
 * Whether a percentage can apply to the charge. A fee can't be a percentage, but can change by a percentage: "raise
 * delivery by 10 percent".
 */
function takesPercent({ field, isName, isCut }: Cue, words: Words): boolean {
  return field === "discount" || field === "tax" || isCut || (isName && words.some(changesAmount));
}
