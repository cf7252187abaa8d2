import { wordSet } from "../said/phrases";
import { MONEY, type SaidNumber } from "./amountNumbers";
import type { AmountField } from "./amounts";

/** A word that says what an amount near it is for. */
export interface Cue {
  readonly field: AmountField;
  readonly place: number;
  /** With the words that lead to it or on from it: "for the delivery", "delivery fee is". */
  readonly first: number;
  readonly last: number;
  /** It is the charge's own name, not just "off" or "deliver". */
  readonly isName: boolean;
}

const NAMES: ReadonlyMap<string, AmountField> = fields([
  ["delivery", "delivery, deliv, del, shipping, freight, handling"],
  ["assembly", "assembly"],
  ["discount", "discount, discounts"],
  ["tax", "tax, taxes"],
]);
const CUES: ReadonlyMap<string, AmountField> = new Map([
  ...NAMES,
  ...fields([
    ["price", "at, each, apiece, per, price, priced, prices, cost, costs, rate, unit, sell, selling"],
    ["delivery", "deliver, delivered, ship, shipped"],
    ["assembly", "assemble, assembling"],
    ["discount", "off, discounted, knock, shave, minus"],
    ["tax", "taxed"],
  ]),
]);
const LEADING = wordSet("for, of, on, the, a");
const LEADING_ON = wordSet(
  "is, are, be, should, now, at, of, to, it, them, fee, fees, charge, charges, cost, costs, price, rate, rates",
);
/** "A 50 percent deposit", "20 percent down". */
const OTHER_SHARES = wordSet("deposit, down, upfront, margin, markup, commission");
/** "The delivery date is June 15." */
const NO_CHARGE = wordSet("date, dates, address, day, time, window, id, number, certificate, form, exempt, exemption");

export function cuesIn(words: readonly string[]): readonly Cue[] {
  const cues: Cue[] = [];
  for (let place = 0; place < words.length; place += 1) {
    const field = CUES.get(words[place] ?? "");
    if (!field || NO_CHARGE.has(words[place + 1] ?? "")) continue;
    const isName = NAMES.has(words[place] ?? "");
    let first = place;
    let last = place;
    while (isName && LEADING.has(words[first - 1] ?? "")) first -= 1;
    if (words[first] === "for" && words[first - 1] === "each") first -= 1;
    while (isName && LEADING_ON.has(words[last + 1] ?? "")) last += 1;
    cues.push({ field, place, first, last, isName });
    place = last;
  }
  return cues;
}

export function isCueWord(word: string): boolean {
  return CUES.has(word);
}

export function isPercent(words: readonly string[], end: number): boolean {
  return words[end + 1] === "percent";
}

/** The cues that may be about each number. One between two numbers is about the second if the first has another. */
export function cuesOfNumbers(
  numbers: readonly SaidNumber[],
  cues: readonly Cue[],
  words: readonly string[],
): readonly (readonly Cue[])[] {
  let used = -1;
  return numbers.map(({ start, end }, index) => {
    const next = numbers[index + 1]?.start ?? Number.POSITIVE_INFINITY;
    const suited = isPercent(words, end) ? cues.filter(isOfPercent) : cues;
    const near = suited.filter(({ first, last }) => first > used && last < next);
    const own = near.filter(({ last }) => last !== next - 1);
    const before = near.findLast(({ last }) => last < start);
    const after = (own.length > 0 ? own : near).find(({ first }) => first > end);
    const isAfter = after && !(before && start - before.last <= after.first - end);
    used = isAfter ? after.last : end;
    return [own, near, suited].find(({ length }) => length > 0) ?? [];
  });
}

/** What the amount from `start` to `end` is for: what the nearest cues say. */
export function fieldsBy(
  cues: readonly Cue[],
  words: readonly string[],
  start: number,
  end: number,
): readonly AmountField[] {
  if (isPercent(words, end)) {
    const ofPercent = cues.filter(isOfPercent);
    if (ofPercent.length > 0) return nearest(ofPercent, start, end);
    return words.some(word => OTHER_SHARES.has(word)) ? [] : ["discount"];
  }
  if (cues.length > 0) return nearest(cues, start, end);
  const around = words.slice(Math.max(start - 2, 0), end + 3);
  if (!around.some(word => word === "for" || MONEY.has(word))) return [];
  // "Assembled for 400."
  return words.includes("assembled") ? ["price", "assembly"] : ["price"];
}

function isOfPercent({ field }: Cue): boolean {
  return field === "discount" || field === "tax";
}

function nearest(cues: readonly Cue[], start: number, end: number): readonly AmountField[] {
  const distances = cues.map(({ first, last }) => (last < start ? start - last : first - end));
  const least = distances.reduce((smallest, distance) => Math.min(smallest, distance), Number.POSITIVE_INFINITY);
  return [...new Set(cues.filter((_, place) => distances[place] === least).map(({ field }) => field))];
}

function fields(rows: readonly (readonly [field: AmountField, words: string])[]): ReadonlyMap<string, AmountField> {
  return new Map(rows.flatMap(([field, words]) => [...wordSet(words)].map(word => [word, field] as const)));
}
