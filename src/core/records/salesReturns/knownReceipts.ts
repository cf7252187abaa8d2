/*
 * Pairs receipts that are missing from the latest read with receipts that are new in it, by
 * comparing their form texts, and moves the unsaved texts to the new IDs. `typed` and `before` are
 * renamed with the same map, so their field names still match each other and those of `now`.
 */
import { withID } from "../../values/lists";
import type { MergeInput } from "../typedOver";
import { sameTyped } from "../typedText";
import type { SalesReturnForm } from "./salesReturnForm";

type Texts = SalesReturnForm["texts"];

/** Replaces outdated IDs of goods receipts in the unsaved form. Saving a corrected receipt gives it a new ID. */
export function knownReceipts({ typed, before, now }: MergeInput<SalesReturnForm>): MergeInput<SalesReturnForm> {
  const [were, are] = [before.read.receipts, now.read.receipts];
  const free = are.filter(({ id }) => !withID(were, id));
  const ids = new Map<string, string>();
  for (const { id } of were.filter(each => !withID(are, each.id))) {
    const isNow = (form: SalesReturnForm, other: string) => isSame(textsOf(form.texts, id), textsOf(now.texts, other));
    // The typed texts go first, since a receipt recorded again from this form has the corrections.
    // The loaded texts are the fallback.
    const same = free.find(each => isNow(typed, each.id)) ?? free.find(each => isNow(before, each.id));
    if (!same) continue;
    ids.set(id, same.id);
    // Takes each new receipt once, so two old receipts with equal texts get different IDs.
    free.splice(free.indexOf(same), 1);
  }
  const known = (form: SalesReturnForm) => ({ ...form, texts: renamed(form.texts, ids) });
  return ids.size === 0 ? { typed, before, now } : { typed: known(typed), before: known(before), now };
}

function textsOf(texts: Texts, id: string): Texts {
  const own = Object.entries(texts).filter(([field]) => field.startsWith(`receipt.${id}.`));
  return Object.fromEntries(own.map(([field, text]) => [field.replace(id, ""), text]));
}

function isSame(left: Texts, right: Texts): boolean {
  return Object.entries(left).every(([field, text]) => sameTyped(text, right[field] ?? ""));
}

function renamed(texts: Texts, ids: ReadonlyMap<string, string>): Texts {
  // With 801 mapped to 905, "receipt.801.date" becomes "receipt.905.date". Unmapped IDs stay.
  const rename = (field: string) => field.replace(/^receipt\.(\w+)/, (_, id) => `receipt.${ids.get(id) ?? id}`);
  return Object.fromEntries(Object.entries(texts).map(([field, text]) => [rename(field), text]));
}
