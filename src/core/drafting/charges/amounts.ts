import type { Decimal } from "../../values/decimal";
import { onceForEach } from "../../values/once";
import { clausesOf, NEGATION } from "../words/clauses";
import { isFee } from "./amountCues";
import { OTHER_SHARES } from "./amountFields";
import { comesTo, type Measure, type Standing } from "./amountMeasure";
import { isItemWord } from "./amountNumbers";
import { AmountReader } from "./amountReader";
import { amountText } from "./amountText";
import { LEAST_BARE_PRICE } from "./amountTopic";

/** What an amount is for. */
export type AmountField = "delivery" | "assembly" | "discount" | "tax" | "price";

export type AmountUnit = "percent" | "money";

export interface SaidAmount {
  readonly value: Decimal;
  /** Null where it was left open. */
  readonly unit: AmountUnit | null;
  readonly measure: Measure;
  /** How many of something were talked about: "25 a box for 8 boxes". */
  readonly counts: readonly Decimal[];
  readonly fields: readonly AmountField[];
  /** What it was said with, which may name an item. */
  readonly words: readonly string[];
  /** It was called off. */
  readonly no: boolean;
  /** Only another way to hear the amount before it: "one fifty" is 150, or 1.50. */
  readonly isAlternative: boolean;
  /** It may be how things were: "it's 120 now, it was 100". */
  readonly isFormer: boolean;
  /** Nothing else was said. It may answer a question, so it counts for every field. */
  readonly alone: boolean;
}

/** Kept, since each charge and each price is looked for in them. */
const readersOf = onceForEach((heard: readonly string[]) => heard.map(readerOf));

/** Every amount of money and every percentage of all readings. A charge that is called off has one of zero. */
export const amountsIn = onceForEach((heard: readonly string[]) => readersOf(heard).flatMap(({ amounts }) => amounts));

/** Whether a charge was named, without an amount, and not called off. */
export function isWanted(heard: readonly string[], field: AmountField): boolean {
  return readersOf(heard).some(({ wanted }) => wanted.has(field));
}

function readerOf(reading: string): AmountReader {
  return new AmountReader(clausesOf(amountText(reading), NEGATION));
}

/** "He's asking for 10" may be a price, too. */
function isCharge(field: AmountField): boolean {
  return field !== "price";
}

/** Whether a charge has that value after all that a reading says of it, be it as a change of what there is. */
export function isSaid(
  heard: readonly string[],
  value: Decimal,
  field: AmountField,
  unit?: AmountUnit,
  standing: Standing = {},
): boolean {
  return readersOf(heard).some(({ amounts }) => {
    let { before = null } = standing;
    let isIt = false;
    let isStated = false;
    const isOther = (word: string) => isItemWord(word) || OTHER_SHARES.has(word);
    const bare = amounts.filter(({ fields, words }) => !fields.some(isCharge) && !words.some(isOther));
    const others = bare.filter(said => !standing.before?.eq(said.value));
    // "He wants a hundred. Fine."
    const isOnly =
      (field === "discount" || standing.before?.isZero() === false) &&
      !amounts.some(({ fields }) => fields.includes(field));
    // "Fifteen's crazy, give him eight" is about the discount of 15.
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
      // "Half off the delivery" is money, too.
      const isOfUnit = !unit || (said.unit ?? standing.unit ?? unit) === unit || isFee(field);
      const fits = isOfUnit && comesTo(said, value, field, { ...standing, before });
      // What was said last holds, if it can be for nothing else.
      const isOpen =
        said.alone || (bare.includes(said) && !named.includes(said)) || said.fields.length > 1 || said.isAlternative;
      isIt = fits || (isOpen && isIt);
      isStated = true;
      // "Delivery is 90, and another 40 for the stairs."
      if (said.measure === "whole") before = said.value;
    }
    // "Trucking, 95": people have more words for a fee than anyone can list.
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

/** Whether an amount was said that can only be for that field, and this one wasn't. */
export function isAnotherSaid(latest: readonly string[], value: Decimal, field: AmountField): boolean {
  const isAnother = ({ alone, fields, no }: SaidAmount) =>
    !no && !alone && fields.length === 1 && fields.includes(field);
  return !isSaid(latest, value, field) && amountsIn(latest).some(isAnother);
}
