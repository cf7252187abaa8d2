import { consonantsOf } from "../../values/misspelled";
import { wordSet } from "../words/phrases";
import type { AmountField } from "./amounts";

export const CHARGE_NAMES: ReadonlyMap<string, AmountField> = fieldsOf([
  ["delivery", "delivery, shipping, freight, handling"],
  ["assembly", "assembly"],
  ["discount", "discount, discounts"],
  ["tax", "tax, taxes, taxed"],
]);

const SHORTENED = {
  delivery: wordSet("del, deliv, delv, dlv"),
  assembly: wordSet("asm, asmb, assem, assm, assy"),
  discount: wordSet("disc, dis, dsc"),
  freight: wordSet("frt, frgt"),
};
const BY_CONSONANTS = new Map(Object.keys(SHORTENED).map(name => [consonantsOf(name), name]));

/** Corrects short and misspelled charge names: "dlvry" and "delivrey" become "delivery". Other words stay. */
export function chargeName(word: string): string {
  const typed = word.replace(".", "");
  if (CHARGE_NAMES.has(typed)) return word;
  const [name] = Object.entries(SHORTENED).find(([, forms]) => forms.has(typed)) ?? [];
  return name ?? BY_CONSONANTS.get(consonantsOf(typed)) ?? word;
}

export function fieldsOf(rows: readonly (readonly [field: AmountField, words: string])[]) {
  return new Map(rows.flatMap(([field, words]) => [...wordSet(words)].map(word => [word, field] as const)));
}
