import { Decimal } from "../../values/decimal";
import { type Words, wordSet } from "../words/phrases";
import { isNumber, toDecimal } from "./amountText";

/** Number in a request that may be money or a percentage. */
export interface SaidNumber {
  readonly start: number;
  /** Index of the last word, such as "dollars" in "150 dollars". */
  readonly end: number;
  /** Possible meanings: "one fifty" may be 150 or 1.50. */
  readonly values: readonly Decimal[];
}

/** Words that make the number before them a size: "30 inch". */
const SIZES = wordSet("inch, inches, wide, tall, deep, high, foot, feet, ft, x");
/** Words that make the number before them a count: "2 bases". */
const COUNTED = wordSet(
  `base, bases, cabinet, cabinets, upper, uppers, lower, lowers, wall, walls, drawer, drawers, pantry, pantries, filler,
  fillers, panel, panels, sink, sinks, vanity, vanities, door, doors, shelf, shelves, unit, units, piece, pieces, boxes,
  corner, corners, lazy`,
);
/** Words for any item. "10 off the cabinets" is a discount on the whole quote. */
const ANY_ITEM = wordSet("cabinet, cabinets, boxes, unit, units, piece, pieces");
/** Words before "for 12" that make 12 a count of pieces: "10 percent off for 12". */
const BEFORE_HOW_MANY = wordSet("off, percent, discount, each, apiece");
/** Words allowed between a count and its item: "2 more b30". */
const MORE_OR_LESS = wordSet("more, less, fewer, extra, additional");
const THOSE = wordSet("those, these, them");
const OTHER_UNITS = wordSet(
  `time, day, days, week, weeks, month, months, year, years, hour, hours, minute, minutes, am, pm, mile, miles, floors, stairs,
  flights, steps, people, trips`,
);
/** Words before a number that isn't an amount: "May 15", "suite 200", "invoice 1042". */
const NUMBERED = wordSet(
  `number, apartment, apt, suite, lot, room, invoice, order, route, january, february, march, april, may, june, july,
  august, september, october, november, december`,
);
const STREETS = wordSet("street, st, avenue, ave, road, rd, lane, ln, boulevard, blvd, court, circle");
/** Words that can't follow a house number. In "delivery 150 to Main Street", 150 is money. */
const BEFORE_PLACE = wordSet("to, on, at, for, from, off, each, per, delivery, shipping");
export const MONEY = wordSet("dollars, dollar, bucks, buck");

export function numbersIn(words: Words): readonly SaidNumber[] {
  const numbers: SaidNumber[] = [];
  for (let place = 0; place < words.length; place += 1) {
    const word = words[place];
    if (!isNumber(word) || isNoAmount(words, place)) continue;
    const start = place;
    const next = words[place + 1];
    const isPair = isNumber(next) && words[place + 2] !== "percent";
    const pair = isPair ? pairValues(word, next) : [];
    if (pair.length > 0) place += 1;
    if (MONEY.has(words[place + 1] ?? "")) place += 1;
    numbers.push({ start, end: place, values: pair.length > 0 ? pair : [toDecimal(word)] });
  }
  return numbers;
}

/** Words between the number at index `place` and the previous number. */
export function wordsBefore(words: Words, numbers: readonly SaidNumber[], place: number): Words {
  return words.slice((numbers[place - 1]?.end ?? -1) + 1, numbers[place]?.start);
}

/** Numbers that count something: 8 in "25 a box for 8 boxes", 45 in "2 dollars a mile, 45 miles". */
export function countsIn(words: Words): readonly Decimal[] {
  return words.flatMap((word, place) => (isNumber(word) && isCount(words, place) ? toDecimal(word) : []));
}

/** Whether a word refers to an item: "bases", "b30", "30s". */
export function isItemWord(word: string): boolean {
  return COUNTED.has(word) || isSKULike(word) || /^(?:\d\d){1,2}s$/.test(word);
}

export function isCertainItem(word: string): boolean {
  return isItemWord(word) && !ANY_ITEM.has(word);
}

/** Whether a number may mean a cabinet and its width: "one thirty" or "a thirty" in "take one thirty off". */
export function mayBeItem({ start, end }: SaidNumber, words: Words): boolean {
  const count = words[start === end ? start - 1 : start] ?? "";
  const width = Number(words[end]);
  return /^(?:an?|\d)$/.test(count) && width >= 9 && width <= 48 && width % 3 === 0;
}

/** Possible amounts of two numbers in a row. "One fifty" is 150 or 1.50, "ninety ten" may also be two amounts. */
function pairValues(first: string, second: string): readonly Decimal[] {
  const ones = Number(first) % 1000;
  if (!/^\d+$/.test(first) || !/^\d\d$/.test(second) || ones < 1 || ones > 99) return [];
  const hundreds = Decimal.of(Number(first) - ones + 100 * ones).plus(toDecimal(second));
  const apart = ones < 20 ? [] : [toDecimal(first), toDecimal(second)];
  return [hundreds, toDecimal(`${first}·${second}`), ...apart];
}

/** True for counts, sizes, dates and addresses, which are neither money nor percentages. */
function isNoAmount(words: Words, place: number): boolean {
  return isCount(words, place) || SIZES.has(words[place + 1] ?? "") || isPlaceOrDate(words, place);
}

function isCount(words: Words, place: number): boolean {
  const after = words.slice(place + 1, place + 4);
  const [next = "", second = ""] = MORE_OR_LESS.has(after[0] ?? "") ? after.slice(1) : after;
  return (
    COUNTED.has(next) ||
    OTHER_UNITS.has(next) ||
    // "Ten percent off he's been here four times": four is a count.
    (next === "times" && words.slice(0, place).some(isNumber)) ||
    // "10 percent off for 12": 12 is a count.
    (words[place - 1] === "for" && BEFORE_HOW_MANY.has(words[place - 2] ?? "") && isBareCount(words[place], next)) ||
    // "2 b36" and "two thirties" have a count, "b30 200 b36 220" has prices.
    (isItemWord(next) && Number(words[place]) < 100) ||
    // "Two 30 inch bases", "one 18 upper": two and one are counts.
    (isNumber(next) && SIZES.has(second) && Number(words[place]) < 100) ||
    (isNumber(next) && COUNTED.has(second) && Number(words[place]) < Number(next)) ||
    // "Take one of the thirties off": one is a count.
    (next === "of" && (THOSE.has(second) || words.slice(place + 2, place + 5).some(isItemWord)))
  );
}

function isBareCount(word = "", next: string): boolean {
  return Number(word) < 100 && !isNumber(next) && next !== "percent" && !MONEY.has(next);
}

function isPlaceOrDate(words: Words, place: number): boolean {
  const [next = "", second = "", third = ""] = words.slice(place + 1, place + 4);
  return (
    NUMBERED.has(words[place - 1] ?? "") || (!BEFORE_PLACE.has(next) && (STREETS.has(second) || STREETS.has(third)))
  );
}

function isSKULike(word: string): boolean {
  return /^[a-z]+-?\d/.test(word);
}
