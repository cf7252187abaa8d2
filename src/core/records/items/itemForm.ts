/*
 * Turns a loaded item into editable texts, and those texts back into values to save.
 * `itemFormFromView` keeps the loaded item in `read`, and the other functions compare the typed
 * texts with it to find problems and changes.
 */
import { Format } from "../../values/format";
import { onceForEach } from "../../values/once";
import { parseNumber } from "../../values/typedNumber";
import { changedText, typedText } from "../typedText";
import { changesItem, type ItemEditField, type ItemInput, itemInputProblems } from "./itemInput";
import type { ItemEditView } from "./itemView";

/** An item with the user's unsaved changes. */
export type ItemEditForm = { readonly [Field in ItemEditField]: string } & {
  /** The item as it was loaded, before the user's changes. */
  readonly read: ItemEditView;
};

export function itemFormFromView(read: ItemEditView): ItemEditForm {
  const { name, sku, description, rate, purchaseRate } = read;
  const rates = { rate: Format.amountText(rate), purchaseRate: purchaseRate ? Format.amountText(purchaseRate) : "" };
  return { read, name, sku, description, ...rates };
}

/** Result of validating the item editor's form. */
interface CheckedItem {
  /** Values to save. Null while a rate is invalid. */
  readonly input: ItemInput | null;
  readonly problems: readonly string[];
  readonly hasChanges: boolean;
}

export const checkedItem = onceForEach((form: ItemEditForm): CheckedItem => {
  const { read } = form;
  // Without a loaded purchase rate, null is passed on and the field's text is ignored, so the
  // empty text from `itemFormFromView` isn't an error.
  const [rate, purchaseRate] = [parseNumber(form.rate), read.purchaseRate && parseNumber(form.purchaseRate)];
  const problems = [
    ...(rate ? [] : ["Enter the rate as an amount."]),
    ...(read.purchaseRate && !purchaseRate ? ["Enter the purchase rate as an amount."] : []),
  ];
  // A text that isn't a number can't be compared with the loaded rate, so it counts as a change.
  // The rules in `itemInputProblems` run only once the rates are valid.
  if (!rate || problems.length > 0) return { input: null, problems, hasChanges: true };
  const input = {
    name: typedText(form.name, read.name),
    sku: typedText(form.sku, read.sku),
    description: typedText(form.description, read.description),
    rate,
    purchaseRate,
  };
  return { input, problems: itemInputProblems(input, read), hasChanges: changesItem(input, read) };
});

export function rateChanged({ rate, read }: ItemEditForm): boolean {
  // An invalid rate gives undefined, which isn't false, so it doesn't count as changed here,
  // unlike in `checkedItem`.
  return parseNumber(rate)?.eq(read.rate) === false;
}

export function skuChanged({ sku, read }: ItemEditForm): boolean {
  return changedText(sku, read.sku);
}
