import { wordSet } from "../said/phrases";
import { changesAmount } from "./amountMeasure";
import { isCertainItem, MONEY, type SaidNumber } from "./amountNumbers";
import type { AmountField } from "./amounts";
import { isNumber } from "./amountText";

/** A word that says what an amount near it is for. */
export interface Cue {
  readonly field: AmountField;
  readonly place: number;
  /** With the words that lead to it or on from it: "for the delivery", "delivery fee is". */
  readonly first: number;
  readonly last: number;
  /** It is the charge's own name, not just "off" or "deliver". */
  readonly isName: boolean;
  /** The amount goes off it: "50 off the delivery". */
  readonly isCut: boolean;
  /** Whether a percentage may be for it. */
  readonly takesPercent: boolean;
}

/** What an amount goes off, and the place of the last word that says so. */
type Cut = Pick<Cue, "field" | "last">;

/** Charges that are one sum for the whole quote. */
export const FEES: readonly AmountField[] = ["delivery", "assembly"];

const NAMES: ReadonlyMap<string, AmountField> = fields([
  ["delivery", "delivery, deliv, dlvry, del, shipping, freight, handling"],
  ["assembly", "assembly, assy"],
  ["discount", "discount, discounts"],
  ["tax", "tax, taxes, taxed"],
]);
const CUES: ReadonlyMap<string, AmountField> = new Map([
  ...NAMES,
  ...fields([
    ["price", "at, each, apiece, per, price, priced, prices, cost, costs, rate, unit, sell, selling"],
    ["delivery", "deliver, delivered, delivering, ship, shipped"],
    ["assembly", "assemble, assembling"],
    ["discount", "off, discounted, knock, shave, minus, coupon, credit, reduction"],
  ]),
]);
const BY_LETTERS = new Map([...CUES.keys()].filter(word => word.length > 5).map(word => [lettersOf(word), word]));
const LEADING = wordSet("for, of, on, the, a");
const LEADING_ON = wordSet(
  "is, are, be, should, now, at, of, to, it, them, fee, fees, charge, charges, cost, costs, price, rate, rates",
);
/** "The fee" is for what was talked about last. */
const PLAIN_FEE = wordSet("fee, charge");
const POINTING = wordSet("the, that, this, a, his, her, their, no");
const CUTTING = wordSet("off, discount");
const BEFORE_CUT = wordSet("of, on, from, the, his, her, their, those, these, that, it, all, both, each, every");
/** "The uppers are 10 percent off." */
const OF_ITEM = wordSet("is, are, at, get, gets");
/** "Take 25 off that." */
const THAT = wordSet("that, it");
/** "A 50 percent deposit", "20 percent down", "raise the prices 10 percent". */
const OTHER_SHARES = wordSet("deposit, down, upfront, margin, markup, commission, fee, raise, increase, up");
/** "The delivery date is June 15." */
const NO_CHARGE = wordSet(
  "card, date, dates, address, day, time, window, id, number, certificate, form, exempt, exemption",
);

/** The fee that was talked about last, with `fee` before these words. */
export function lastFee(words: readonly string[], fee: AmountField | null): AmountField | null {
  const word = words.findLast(each => each === "assembled" || FEES.includes(CUES.get(each) ?? "price"));
  return word === undefined ? fee : (CUES.get(word) ?? "assembly");
}

/** `fee` is the one that was talked about before. */
export function cuesIn(words: readonly string[], fee: AmountField | null = null): readonly Cue[] {
  const cues: Cue[] = [];
  const isChange = words.some(changesAmount);
  for (let place = 0; place < words.length; place += 1) {
    const word = words[place] ?? "";
    const talkedOf = () => lastFee(words.slice(0, place), fee);
    const cut = CUTTING.has(word) ? cutAt(words, place, talkedOf()) : null;
    const isPlainFee = PLAIN_FEE.has(word) && (POINTING.has(words[place - 1] ?? "") || (word === "fee" && place === 0));
    const field = cut?.field ?? (isPlainFee ? talkedOf() : CUES.get(word));
    if (!field || NO_CHARGE.has(words[place + 1] ?? "")) continue;
    const isName = !cut && (isPlainFee || NAMES.has(word));
    let first = place;
    let last = cut?.last ?? place;
    while (isName && LEADING.has(words[first - 1] ?? "")) first -= 1;
    if (words[first] === "for" && words[first - 1] === "each") first -= 1;
    while (isName && LEADING_ON.has(words[last + 1] ?? "")) last += 1;
    const takesPercent = field === "discount" || field === "tax" || cut !== null || (isName && isChange);
    cues.push({ field, place, first, last, isName, isCut: cut !== null, takesPercent });
    place = last;
  }
  return cues;
}

/** "Delivrey" and "discuont" have all their letters. */
export function withLettersInOrder(word: string): string {
  return word.length < 6 || CUES.has(word) ? word : (BY_LETTERS.get(lettersOf(word)) ?? word);
}

export function isCueWord(word: string): boolean {
  return CUES.has(word);
}

export function isPercent(words: readonly string[], end: number): boolean {
  return words[end + 1] === "percent";
}

/** What something goes off, if it isn't the whole quote. `fee` was talked about before. */
function cutAt(words: readonly string[], place: number, fee: AmountField | null): Cut | null {
  return cutAfter(words, place, fee) ?? cutBefore(words, place);
}

/** "10 off the b30s", "a 20 dollar discount on the delivery", "take 25 off that". */
function cutAfter(words: readonly string[], place: number, fee: AmountField | null): Cut | null {
  let last = place + 1;
  while (BEFORE_CUT.has(words[last] ?? "")) last += 1;
  const word = words[last];
  if (word === undefined) return fee && THAT.has(words[last - 1] ?? "") ? { field: fee, last: last - 1 } : null;
  const field = NAMES.get(word);
  // "10 off delivery 150" is two charges.
  if (field && field !== "tax") return isNumber(words[last + 1]) ? null : { field, last };
  return isCertainItem(word) ? { field: "price", last } : null;
}

/** "The uppers are 10 percent off", "delivery is 20 off". */
function cutBefore(words: readonly string[], place: number): Cut | null {
  const isAmount = (word: string) => isNumber(word) || MONEY.has(word) || word === "percent";
  const verb = words.findLastIndex((word, at) => at < place && !isAmount(word));
  if (verb === place - 1 || !OF_ITEM.has(words[verb] ?? "")) return null;
  const subject = NAMES.get(words[verb - 1] ?? "");
  if (subject && FEES.includes(subject)) return { field: subject, last: place };
  return words.slice(0, verb).some(isCertainItem) ? { field: "price", last: place } : null;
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
    const suited = isPercent(words, end) ? cues.filter(({ takesPercent }) => takesPercent) : cues;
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
    const ofPercent = cues.filter(({ takesPercent }) => takesPercent);
    if (ofPercent.length > 0) return nearest(ofPercent, start, end);
    return words.some(word => OTHER_SHARES.has(word)) ? [] : ["discount"];
  }
  if (cues.length > 0) return nearest(cues, start, end);
  const around = words.slice(Math.max(start - 2, 0), end + 3);
  if (!around.some(word => word === "for" || MONEY.has(word))) return [];
  // "Assembled for 400."
  return words.includes("assembled") ? ["price", "assembly"] : ["price"];
}

function nearest(cues: readonly Cue[], start: number, end: number): readonly AmountField[] {
  const distances = cues.map(({ first, last }) => (last < start ? start - last : first - end));
  const least = distances.reduce((smallest, distance) => Math.min(smallest, distance), Number.POSITIVE_INFINITY);
  return [...new Set(cues.filter((_, place) => distances[place] === least).map(({ field }) => field))];
}

function fields(rows: readonly (readonly [field: AmountField, words: string])[]): ReadonlyMap<string, AmountField> {
  return new Map(rows.flatMap(([field, words]) => [...wordSet(words)].map(word => [word, field] as const)));
}

function lettersOf(word: string): string {
  return word.charAt(0) + [...word.slice(1)].sort().join("");
}
