import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import type { JSONObject } from "../../values/json";
import { lengthProblems, lineProblems } from "../typedText";

export const ITEM_EDIT_FIELDS = ["name", "sku", "description", "rate", "purchaseRate"] as const;
export type ItemEditField = (typeof ITEM_EDIT_FIELDS)[number];

/** All that a save writes. */
export interface ItemInput {
  readonly name: string;
  readonly sku: string;
  /** What customers read on a quote. */
  readonly description: string;
  readonly rate: Decimal;
  /** Null for an item that has none. */
  readonly purchaseRate: Decimal | null;
}

const ITEM_LIMITS = { name: 100, sku: 100, description: 2000, rate: Decimal.of(100_000_000) };

const PROBLEMS: { readonly [Field in ItemEditField]: (input: ItemInput) => readonly string[] } = {
  name: ({ name }) => (name === "" ? ["Enter the item's name."] : lineProblems("The name", name, ITEM_LIMITS.name)),
  sku: ({ sku }) => lineProblems("The SKU", sku, ITEM_LIMITS.sku),
  description: ({ description }) => lengthProblems("The sales description", description, ITEM_LIMITS.description),
  rate: ({ rate }) => rateProblems("The rate", rate),
  purchaseRate: ({ purchaseRate }) => (purchaseRate ? rateProblems("The purchase rate", purchaseRate) : []),
};

/** What Zoho has already is no problem, whatever it is. */
export function itemInputProblems(input: ItemInput, read: ItemInput): readonly string[] {
  return changedItemFields(input, read).flatMap(field => PROBLEMS[field](input));
}

export function changedItemFields(input: ItemInput, read: ItemInput): readonly ItemEditField[] {
  return ITEM_EDIT_FIELDS.filter(field => !deepEqual(input[field], read[field]));
}

export function itemInputJSON({ name, sku, description, rate, purchaseRate }: ItemInput): JSONObject {
  return { name, sku, description, rate, purchaseRate };
}

function rateProblems(subject: string, rate: Decimal): readonly string[] {
  if (rate.isNegative()) return [`${subject} can't be negative.`];
  return rate.gt(ITEM_LIMITS.rate) ? [`${subject} can be at most 100,000,000.`] : [];
}
