import { Decimal } from "../../values/decimal";
import { type Words, wordSet } from "../words/phrases";
import { isNumber, toDecimal } from "./amountText";

/** A number in a clause that may be money or a percentage. */
export interface SaidNumber {
  readonly start: number;
  /** The place of its last word: that of "dollars" in "150 dollars". */
  readonly end: number;
  /** More than one where it can be read in several ways. */
  readonly values: readonly Decimal[];
}

/** After a number these make it a size. */
const SIZES = wordSet("inch, inches, wide, tall, deep, high, foot, feet, ft, x");
/** And these a count. */
const COUNTED = wordSet(
  `base, bases, cabinet, cabinets, upper, uppers, lower, lowers, wall, walls, drawer, drawers, pantry, pantries, filler,
  fillers, panel, panels, sink, sinks, vanity, vanities, door, doors, shelf, shelves, unit, units, piece, pieces, boxes,
  corner, corners, lazy`,
);
/** What goes off "the cabinets" goes off the whole quote. */
const ANY_ITEM = wordSet("cabinet, cabinets, boxes, unit, units, piece, pieces");
/** Between an amount and "for 12", which is how many it is for. */
const BEFORE_HOW_MANY = wordSet("off, percent, discount, each, apiece");
const OTHER_UNITS = wordSet(
  `time, day, days, week, weeks, month, months, year, years, hour, hours, minute, minutes, am, pm, mile, miles, floors, stairs,
  flights, steps, people, trips`,
);
/** Before a number they make it a date or an address. */
const NUMBERED = wordSet(
  `number, apartment, apt, suite, lot, room, invoice, order, route, january, february, march, april, may, june, july,
  august, september, october, november, december`,
);
const STREETS = wordSet("street, st, avenue, ave, road, rd, lane, ln, boulevard, blvd, court, circle");
/** "Delivery 150 to Main Street." */
const BEFORE_PLACE = wordSet("to, on, at, for, from, off, each, per, delivery, shipping");
export const MONEY = wordSet("dollars, dollar, bucks, buck");

export function numbersIn(words: Words): readonly SaidNumber[] {
  const numbers: SaidNumber[] = [];
  for (let place = 0; place < words.length; place += 1) {
    const word = words[place];
    if (!isNumber(word) || isOther(words, place)) continue;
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

/** The words between the number at `place` and the one before it. */
export function wordsBefore(words: Words, numbers: readonly SaidNumber[], place: number): Words {
  return words.slice((numbers[place - 1]?.end ?? -1) + 1, numbers[place]?.start);
}

/** The numbers that say how many: "25 a box for 8 boxes", "2 dollars a mile, 45 miles". */
export function countsIn(words: Words): readonly Decimal[] {
  return words.flatMap((word, place) => (isNumber(word) && isCount(words, place) ? toDecimal(word) : []));
}

/** Whether a word speaks of an item: "bases", "b30", "the 30s". */
export function isItemWord(word: string): boolean {
  return COUNTED.has(word) || isSKULike(word) || /^(?:\d\d){1,2}s$/.test(word);
}

export function isCertainItem(word: string): boolean {
  return isItemWord(word) && !ANY_ITEM.has(word);
}

/** "One fifty" may be 150 or 1.50. "Ninety ten" may be two amounts as well. */
function pairValues(first: string, second: string): readonly Decimal[] {
  const ones = Number(first) % 1000;
  if (!/^\d+$/.test(first) || !/^\d\d$/.test(second) || ones < 1 || ones > 99) return [];
  const hundreds = Decimal.of(Number(first) - ones + 100 * ones).plus(toDecimal(second));
  const apart = ones < 20 ? [] : [toDecimal(first), toDecimal(second)];
  return [hundreds, toDecimal(`${first}·${second}`), ...apart];
}

/** It is neither money nor a percentage. */
function isOther(words: Words, place: number): boolean {
  return isCount(words, place) || SIZES.has(words[place + 1] ?? "") || isPlaceOrDate(words, place);
}

function isCount(words: Words, place: number): boolean {
  const [next = "", second = ""] = words.slice(place + 1, place + 3);
  return (
    COUNTED.has(next) ||
    OTHER_UNITS.has(next) ||
    // "Ten percent off, he's been here four times."
    (next === "times" && words.slice(0, place).some(isNumber)) ||
    // "10 percent off for 12."
    (words[place - 1] === "for" && BEFORE_HOW_MANY.has(words[place - 2] ?? "") && isBareCount(words[place], next)) ||
    // "B30 200 b36 220."
    (isSKULike(next) && Number(words[place]) < 100) ||
    // "Two 30 inch bases."
    (isNumber(next) && SIZES.has(second) && Number(words[place]) < 100)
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
