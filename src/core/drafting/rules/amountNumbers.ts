import { Decimal } from "../../values/decimal";
import { wordSet } from "../said/phrases";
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
const SIZES = wordSet("inch, inches, in, wide, tall, deep, high, foot, feet, ft, by, x");
/** And these a count. */
const COUNTED = wordSet(
  `base, bases, cabinet, cabinets, upper, uppers, lower, lowers, wall, walls, drawer, drawers, pantry, pantries, filler,
  fillers, panel, panels, sink, sinks, vanity, vanities, door, doors, shelf, shelves, unit, units, piece, pieces, boxes,
  corner, corners, lazy`,
);
/** What goes off "the cabinets" goes off the whole quote. */
const ANY_ITEM = wordSet("cabinet, cabinets, boxes, unit, units, piece, pieces");
/** "Put 150 in for delivery." */
const AFTER_PLAIN_IN = wordSet("for, the, total, delivery, shipping, freight, assembly, tax");
/** "Four of them." */
const LINES = wordSet("them, those, these");
const LEADS_TO_PRICE = wordSet("that's, it's, it, is");
const OTHER_UNITS = wordSet(
  `day, days, week, weeks, month, months, year, years, hour, hours, minute, minutes, am, pm, mile, miles, floors, stairs,
  steps, people, trips`,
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

export function numbersIn(words: readonly string[]): readonly SaidNumber[] {
  const numbers: SaidNumber[] = [];
  for (let place = 0; place < words.length; place += 1) {
    const word = words[place];
    if (!isNumber(word) || isOther(words, place)) continue;
    const start = place;
    const next = words[place + 1];
    // "B24 1 50 w2430 99."
    const isApart = isItemWord(words[place - 1] ?? "") ? isSize(words, place + 1) : isOther(words, place + 1);
    const isPair = isNumber(next) && !isApart && words[place + 2] !== "percent";
    const pair = isPair ? pairValues(word, next) : [];
    if (pair.length > 0) place += 1;
    if (MONEY.has(words[place + 1] ?? "")) place += 1;
    numbers.push({ start, end: place, values: pair.length > 0 ? pair : [toDecimal(word)] });
  }
  return numbers;
}

/** The numbers that say how many: "25 a box for 8 boxes", "2 dollars a mile, 45 miles". */
export function countsIn(words: readonly string[]): readonly Decimal[] {
  return words.flatMap((word, place) => (isNumber(word) && isCount(words, place) ? toDecimal(word) : []));
}

/** Whether a word speaks of an item: "bases", "b30", "the 30s". */
export function isItemWord(word: string): boolean {
  return COUNTED.has(word) || isSKULike(word) || /^\d\ds$/.test(word);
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
function isOther(words: readonly string[], place: number): boolean {
  return isCount(words, place) || isSize(words, place) || isPlaceOrDate(words, place);
}

function isCount(words: readonly string[], place: number): boolean {
  const [next = "", second = ""] = words.slice(place + 1, place + 3);
  if (next === "more") return isItemWord(second);
  return (
    COUNTED.has(next) ||
    OTHER_UNITS.has(next) ||
    (next === "of" && LINES.has(second)) ||
    // "3 for 570."
    (next === "for" && isNumber(second) && Number(words[place]) < 20) ||
    // "For all 10 it's 1650", "600 for the 4", "for 3 that's 450".
    (!isUnit(next) && (words[place - 1] === "all" || isForSeveral(words, place))) ||
    // "B30 200 b36 220."
    (isSKULike(next) && Number(words[place]) < 100) ||
    // "Two 30 inch bases."
    (isNumber(next) && SIZES.has(second) && Number(words[place]) < 100)
  );
}

function isForSeveral(words: readonly string[], place: number): boolean {
  const start = words[place - 1] === "the" ? place - 2 : place - 1;
  const price = words[start - 1];
  const isBesidePrice = isNumber(price) || MONEY.has(price ?? "") || LEADS_TO_PRICE.has(words[place + 1] ?? "");
  return words[start] === "for" && isBesidePrice && Number(words[place]) < 20;
}

function isSize(words: readonly string[], place: number): boolean {
  const [next = "", second = ""] = words.slice(place + 1, place + 3);
  const before = words[place - 1] ?? "";
  if (isUnit(next)) return false;
  if (next === "in") return !AFTER_PLAIN_IN.has(second);
  if (next === "by") return isNumber(second);
  return SIZES.has(next) || ((before === "x" || before === "by") && isNumber(words[place - 2]));
}

function isPlaceOrDate(words: readonly string[], place: number): boolean {
  const [next = "", second = "", third = ""] = words.slice(place + 1, place + 4);
  if (isUnit(next) || next === "of" || next === "in" || next === "by") return false;
  return (
    NUMBERED.has(words[place - 1] ?? "") || (!BEFORE_PLACE.has(next) && (STREETS.has(second) || STREETS.has(third)))
  );
}

function isUnit(word: string): boolean {
  return MONEY.has(word) || word === "percent";
}

function isSKULike(word: string): boolean {
  return /^[a-z]+-?\d/.test(word);
}
