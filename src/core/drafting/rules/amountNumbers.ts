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
/** "Put 150 in for delivery." */
const AFTER_PLAIN_IN = wordSet("for, the, total, delivery, shipping, freight, assembly, tax");
/** "Four of them." */
const LINES = wordSet("them, those, these");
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
    if (!isNumber(word) || isSizeOrCount(words, place)) continue;
    const start = place;
    const next = words[place + 1];
    const isPair = isNumber(next) && !isSizeOrCount(words, place + 1);
    const pair = isPair ? pairValues(word, next) : [];
    if (pair.length > 0) place += 1;
    if (MONEY.has(words[place + 1] ?? "")) place += 1;
    numbers.push({ start, end: place, values: pair.length > 0 ? pair : [toDecimal(word)] });
  }
  return numbers;
}

/** Whether a word speaks of an item: "bases", "b30". */
export function isItemWord(word: string): boolean {
  return COUNTED.has(word) || isSKULike(word);
}

/** "One fifty" may be 150 or 1.50, and "a 1 and a 50" is heard the same. */
function pairValues(first: string, second: string): readonly Decimal[] {
  const ones = Number(first) % 1000;
  if (!/^\d+$/.test(first) || !/^\d\d$/.test(second) || ones < 1 || ones > 99) return [];
  const hundreds = Decimal.of(Number(first) - ones + 100 * ones).plus(toDecimal(second));
  return [hundreds, toDecimal(`${first}·${second}`), toDecimal(first), toDecimal(second)];
}

function isSizeOrCount(words: readonly string[], place: number): boolean {
  const [next = "", second = "", third = ""] = words.slice(place + 1, place + 4);
  const before = words[place - 1] ?? "";
  if (MONEY.has(next) || next === "percent") return false;
  if (next === "in") return !AFTER_PLAIN_IN.has(second);
  if (next === "by") return isNumber(second);
  if (next === "of") return LINES.has(second);
  return (
    SIZES.has(next) ||
    COUNTED.has(next) ||
    OTHER_UNITS.has(next) ||
    NUMBERED.has(before) ||
    // "B30 200 b36 220."
    (isSKULike(next) && Number(words[place]) < 100) ||
    // "Two 30 inch bases", "30 by 36".
    (isNumber(next) && SIZES.has(second) && Number(words[place]) < 100) ||
    ((before === "x" || before === "by") && isNumber(words[place - 2])) ||
    (!BEFORE_PLACE.has(next) && (STREETS.has(second) || STREETS.has(third)))
  );
}

function isSKULike(word: string): boolean {
  return /^[a-z]+-?\d/.test(word);
}
