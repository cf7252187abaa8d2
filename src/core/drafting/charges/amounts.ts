import type { Decimal } from "../../values/decimal";
import { onceForEach } from "../../values/once";
import { clausesOf, NEGATION } from "../words/clauses";
import { isFee } from "./amountCues";
import { OTHER_SHARES } from "./amountFields";
import { type CurrentAmount, comesTo, type Measure } from "./amountMeasure";
import { isItemWord } from "./amountNumbers";
import { AmountReader } from "./amountReader";
import { amountText } from "./amountText";
import { LEAST_BARE_PRICE } from "./amountTopic";

/** Charge that an amount belongs to, or "price" for the unit price of a line. */
export type AmountField = "delivery" | "assembly" | "discount" | "tax" | "price";

export type AmountUnit = "percent" | "money";

export interface SaidAmount {
  readonly value: Decimal;
  /** Null if the unit is unclear, as in "15 off". */
  readonly unit: AmountUnit | null;
  readonly measure: Measure;
  /** Numbers of pieces mentioned in the request, such as 8 in "25 a box for 8 boxes". */
  readonly counts: readonly Decimal[];
  readonly fields: readonly AmountField[];
  /** Words said with the amount, which may name an item. */
  readonly words: readonly string[];
  /** True if the amount isn't a charge or price, as in "don't charge 150" or "bring the total down to 500". */
  readonly no: boolean;
  /** True if this is a second meaning of the previous amount: "one fifty" is 150, or 1.50. */
  readonly isAlternative: boolean;
  /** True if this may be an old amount, such as 100 in "it's 120 now, it was 100". */
  readonly isFormer: boolean;
  /** True if this may be a cabinet instead of a discount: "take one thirty off". */
  readonly mayBeItem: boolean;
  /** True if the user named only this amount, as in "make it 150 please". The amount may then be for any charge. */
  readonly alone: boolean;
}

/**
 * Finds the charges and amounts in the user's words. Cached, because they are needed again for each charge and price of
 * a draft.
 */
const readersOf = onceForEach((heard: readonly string[]) => heard.map(readerOf));

/** All amounts of money and percentages that the user said. A cancelled charge counts as an amount of zero. */
export const amountsIn = onceForEach((heard: readonly string[]) => readersOf(heard).flatMap(({ amounts }) => amounts));

/** Whether the user asked for a charge without giving an amount, as in "add tax". */
export function isWanted(heard: readonly string[], field: AmountField): boolean {
  return readersOf(heard).some(({ wanted }) => wanted.has(field));
}

function readerOf(reading: string): AmountReader {
  return new AmountReader(clausesOf(amountText(reading), NEGATION));
}

function isCharge(field: AmountField): boolean {
  return field !== "price";
}

/** Whether the user asked for this value of a charge, either directly or as a change of the current value. */
export function isSaid(
  heard: readonly string[],
  value: Decimal,
  field: AmountField,
  unit?: AmountUnit,
  current: CurrentAmount = {},
): boolean {
  return readersOf(heard).some(({ amounts }) => {
    let { before = null } = current;
    let isIt = false;
    let isStated = false;
    const isOther = (word: string) => isItemWord(word) || OTHER_SHARES.has(word);
    // Includes numbers that were read as a price, because they may be meant for a charge: "he's asking for 10" can ask for a discount.
    const bare = amounts.filter(({ fields, words }) => !fields.some(isCharge) && !words.some(isOther));
    const others = bare.filter(said => !current.before?.eq(said.value));
    // "He wants a hundred" names no charge. The amount may be a discount, or the new value of an existing charge.
    const isOnly =
      (field === "discount" || current.before?.isZero() === false) &&
      !amounts.some(({ fields }) => fields.includes(field));
    // With a discount of 15, "fifteen's crazy, give him eight" is about the discount.
    const named = isOnly || others.length < bare.length ? others : [];
    for (const said of amounts) {
      if (
        said.no ||
        !(
          said.alone ||
          said.fields.includes(field) ||
          named.includes(said) ||
          (isStated && !said.isFormer && unit === "percent" && bare.includes(said))
        ) ||
        (said.isFormer && isStated)
      )
        continue;
      // "Ten off" can be a new discount in money, but "make it ten" keeps the unit of the current one.
      const usualUnit = said.measure === "whole" && said.words.includes("off") ? unit : current.unit;
      // "Half off the delivery" is a percentage, but changes a fee in money.
      const isOfUnit = !unit || (said.unit ?? usualUnit ?? unit) === unit || isFee(field);
      const fits = isOfUnit && comesTo(said, value, field, { ...current, before });
      // The last amount replaces earlier ones, unless it may be for something else.
      const isOpen =
        said.alone || (bare.includes(said) && !named.includes(said)) || said.fields.length > 1 || said.isAlternative;
      isIt = fits || (isOpen && isIt);
      isStated = true;
      // "Delivery is 90, and another 40 for the stairs" makes 130.
      if (said.measure === "whole") before = said.value;
    }
    // An amount with unknown words counts as the delivery fee, since fees have too many names to list: "trucking, 95".
    const open = amounts.find(
      ({ fields, isFormer, measure, no, value: amount, words }) =>
        measure === "whole" &&
        (fields.length === 0 ||
          (fields.join() === "price" && !words.some(isItemWord) && !/ for it$/.test(words.join(" ")))) &&
        !no &&
        !isFormer &&
        amount.gte(LEAST_BARE_PRICE),
    );
    return isStated ? isIt : field === "delivery" && open?.value.eq(value) === true;
  });
}

/** Whether the user gave a different value for this charge. */
export function isAnotherSaid(latest: readonly string[], value: Decimal, field: AmountField): boolean {
  // "Delivery included" may also mean that the fee is on the quote.
  const isIncluded = (said: SaidAmount) => said.value.isZero() && said.words.includes("included");
  const isAnother = (said: SaidAmount) =>
    !said.no && !said.alone && !said.mayBeItem && !isIncluded(said) && said.fields.join() === field;
  return !isSaid(latest, value, field) && amountsIn(latest).some(isAnother);
}
