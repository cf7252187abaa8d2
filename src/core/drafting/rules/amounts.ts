import type { Decimal } from "../../values/decimal";
import { onceForEach } from "../../values/once";
import { clausesOf, NEGATION } from "../said/clauses";
import { cuesIn, fieldsBy } from "./amountCues";
import { AmountReader } from "./amountReader";
import { amountText } from "./amountText";

/** What an amount is for. */
export type AmountField = "delivery" | "assembly" | "discount" | "tax" | "price";

export type AmountUnit = "percent" | "money";

export interface SaidAmount {
  readonly value: Decimal;
  /** Null where it was left open. */
  readonly unit: AmountUnit | null;
  readonly fields: readonly AmountField[];
  /** What it was said with, which may name an item. */
  readonly words: readonly string[];
  /** It was called off. */
  readonly no: boolean;
  /** Nothing else was said. It may answer a question, so it counts for every field. */
  readonly alone: boolean;
}

/** Every amount of money and every percentage of a reading. A charge that is called off has one of zero. */
export function saidAmounts(reading: string): readonly SaidAmount[] {
  const reader = new AmountReader();
  for (const clause of clausesOf(amountText(reading), NEGATION)) reader.read(clause);
  return reader.amounts;
}

/** Of all readings. Kept, since each charge and each price is looked for in them. */
export const amountsIn = onceForEach((heard: readonly string[]) => heard.flatMap(reading => saidAmounts(reading)));

/** What the amount is for that a clause has from one place to another. */
export function amountFor(words: readonly string[], start: number, end: number): readonly AmountField[] {
  return fieldsBy(cuesIn(words), words, start, end);
}

export function isSaid(heard: readonly string[], value: Decimal, field: AmountField, unit?: AmountUnit): boolean {
  return amountsIn(heard).some(
    ({ alone, fields, no, ...said }) =>
      !no && (alone || fields.includes(field)) && said.value.eq(value) && (!unit || (said.unit ?? unit) === unit),
  );
}

/** Whether an amount was said that can only be for that field, and this one wasn't. */
export function isAnotherSaid(latest: readonly string[], value: Decimal, field: AmountField): boolean {
  const isAnother = ({ alone, fields, no }: SaidAmount) =>
    !no && !alone && fields.length === 1 && fields.includes(field);
  return !isSaid(latest, value, field) && amountsIn(latest).some(isAnother);
}
