import { Decimal } from "../../values/decimal";
import { phrases, wordSet } from "../words/phrases";
import { countsIn, type SaidNumber, wordsBefore } from "./amountNumbers";
import type { AmountField, AmountUnit, SaidAmount } from "./amounts";

/** How an amount applies to a charge or price: as its new value, per piece, or as a change. */
export type Measure =
  /** New value of the charge or price: "delivery 150". */
  | "whole"
  /** Amount per piece: "25 a box". */
  | "each"
  /** Total for several pieces: "300 for the pair". */
  | "together"
  /** Change of the current value: "another 5", "50 off the delivery", "2 times". */
  | ("more" | "less" | "times");

/** Current state of a charge or price, needed to understand changes such as "another 5". */
export interface CurrentAmount {
  /** Charge or price before the change. */
  readonly before?: Decimal | null;
  /** Unit of the current discount. In "bump the 10 percent to 15", the 15 is a percentage as well. */
  readonly unit?: AmountUnit | null;
  /** Number of pieces that the charge or price covers. */
  readonly quantity?: Decimal | null;
}

const MORE = wordSet("more, extra, additional, another, further, higher");
/** Words allowed between "additional" and its amount: "an additional charge of 50". */
const AFTER_MORE = wordSet("charge, fee, cost, amount, of, a");
const LESS = wordSet("less, lower, cheaper");
const ADDING = wordSet("add, adding, adds");
const RAISING = wordSet("raise, raising, increase, increasing, bump, bumping");
const LOWERING = wordSet("lower, lowering, reduce, reducing, decrease, decreasing, cut, cutting, trim, trimming");
const BY_HOW_MUCH = wordSet("by, up, down");
const EACH = phrases(String.raw`each|apiece|per|every|for (a single|1(?! \d))`);
const TOGETHER = phrases(
  "total|altogether|together|combined|all in|in all|all told|pair|the (lot|set)",
  String.raw`for ([all|just] [of] [the] (both|pair|lot|set|\d+)|all|everything)(?! (inch|percent))`,
);

export function changesAmount(word: string): boolean {
  return [MORE, LESS, ADDING, RAISING, LOWERING, BY_HOW_MUCH].some(words => words.has(word));
}

/**
 * Tells from the surrounding words whether a number is a new value, a price per piece or a change. `place` is its index
 * in `numbers`.
 */
export function measureOf(words: readonly string[], numbers: readonly SaidNumber[], place: number): Measure {
  const { start = 0, end = 0 } = numbers[place] ?? {};
  const left = wordsBefore(words, numbers, place);
  const right = words.slice(end + 1, numbers[place + 1]?.start);
  const next = (right[0] === "percent" ? right[1] : right[0]) ?? "";
  const last = left.at(-1) ?? "";
  const leading = left.findLast(word => !AFTER_MORE.has(word)) ?? "";
  if (next === "times") return "times";
  if (MORE.has(next) || MORE.has(leading) || ADDING.has(last)) return "more";
  if (LESS.has(next) || LESS.has(last)) return "less";
  if (BY_HOW_MUCH.has(last)) {
    return left.some(word => RAISING.has(word) || ADDING.has(word) || word === "up") ? "more" : "less";
  }
  const [before, after] = [left, right].map(side => side.join(" ")) as [string, string];
  if (EACH.test(after)) return "each";
  // "Three b24 for 450" is a total, "8 boxes at 25" a price per piece.
  const counts = countsIn(words.slice(0, start + 1)).filter(count => count.gt(Decimal.one));
  const areSeveral = counts.length > 0 || /\b(?:all|both|pair)\b/.test(before);
  if (areSeveral && (last === "for" || last === "at")) return last === "for" ? "together" : "each";
  if (TOGETHER.test(after)) return "together";
  // Between two amounts, "apiece" belongs to the first: "150 apiece delivery 65".
  if (place > 0) return "whole";
  return TOGETHER.test(before) ? "together" : EACH.test(before) ? "each" : "whole";
}

/** Whether an amount that the user said leads to `value`. With a fee of 100, "another 50" leads to 150. */
export function comesTo(said: SaidAmount, value: Decimal, field: AmountField, current: CurrentAmount): boolean {
  const { before = null, quantity = null } = current;
  const isFee = field === "delivery" || field === "assembly";
  const isShare = said.unit === "percent" && (isFee || field === "price");
  const amount = isShare ? (before ?? Decimal.zero).times(said.value).dividedBy(Decimal.hundred) : said.value;
  const is = (result: Decimal | undefined) => result?.rounded(2).eq(value) === true;
  switch (said.measure) {
    case "more":
      if (field === "tax") break;
      return is(amount.plus(before ?? Decimal.zero));
    case "less":
      return is(before?.minus(amount));
    case "times":
      return is(before?.times(amount));
    case "each":
      if (isFee) return [...said.counts, ...(quantity ? [quantity] : [])].some(count => is(amount.times(count)));
      break;
    case "together":
      if (field === "price") return quantity !== null && is(amount.dividedBy(quantity));
      break;
  }
  return !isShare && value.eq(amount);
}
