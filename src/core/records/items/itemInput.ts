import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import type { JSONObject } from "../../values/json";
import { changedProblems, type ValueRules } from "../changedProblems";
import { lengthProblems, lineProblems } from "../typedText";
import { withoutUnread } from "../unread";
import type { ItemEditView } from "./itemView";

export const ITEM_EDIT_FIELDS = ["name", "sku", "description", "rate", "purchaseRate"] as const;
export type ItemEditField = (typeof ITEM_EDIT_FIELDS)[number];

/** Values of an item that the user can edit. */
export interface ItemInput {
  readonly name: string;
  readonly sku: string;
  /** Sales description, which customers read on quotes and other documents. */
  readonly description: string;
  readonly rate: Decimal;
  /** Null if the item has no purchase rate, or if it isn't known. */
  readonly purchaseRate: Decimal | null;
}

const ITEM_LIMITS = { name: 100, sku: 100, description: 2000, rate: Decimal.of(100_000_000) };

const RULES: ValueRules<ItemInput> = {
  name: name => (name === "" ? ["Enter the item's name."] : lineProblems("The name", name, ITEM_LIMITS.name)),
  sku: sku => lineProblems("The SKU", sku, ITEM_LIMITS.sku),
  description: description => lengthProblems("The sales description", description, ITEM_LIMITS.description),
  rate: rate => rateProblems("The rate", rate),
  purchaseRate: purchaseRate => (purchaseRate ? rateProblems("The purchase rate", purchaseRate) : []),
};

/** Reasons why the item can't be saved. The user sees the first. */
export function itemInputProblems(input: ItemInput, read: ItemInput): readonly string[] {
  return changedProblems(RULES, input, read);
}

export function changesItem(input: ItemInput, read: ItemInput): boolean {
  return ITEM_EDIT_FIELDS.some(field => !deepEqual(input[field], read[field]));
}

/**
 * Data that a save sends. Leaves out a purchase rate that the service never returned, because sending null would remove
 * it in Zoho.
 */
export function itemInputJSON(input: ItemInput, { unread }: ItemEditView): JSONObject {
  const { name, sku, description, rate, purchaseRate } = input;
  const costs = unread.includes("purchaseRate") ? {} : { purchaseRate };
  return { ...withoutUnread({ name, sku, description, rate }, unread), ...costs };
}

function rateProblems(subject: string, rate: Decimal): readonly string[] {
  if (rate.isNegative()) return [`${subject} can't be negative.`];
  return rate.gt(ITEM_LIMITS.rate) ? [`${subject} can be at most 100,000,000.`] : [];
}
