import { consonantsOf } from "../../values/misspelled";
import { wordSet } from "../words/phrases";
import type { AmountField } from "./amounts";

/** What people call the charges of a quote. */
export const CHARGE_NAMES: ReadonlyMap<string, AmountField> = fieldsOf([
  ["delivery", "delivery, shipping, freight, handling"],
  ["assembly", "assembly"],
  ["discount", "discount, discounts"],
  ["tax", "tax, taxes, taxed"],
]);

const SHORTENED = ["delivery", "assembly", "discount", "freight"].map(name => [shortForms(name), name] as const);
const BY_CONSONANTS = new Map(SHORTENED.map(([, name]) => [consonantsOf(name), name]));

/** The whole name for "dlvry", "disc." and "delivrey". Any other word stays. */
export function chargeName(word: string): string {
  const typed = word.replace(".", "");
  if (CHARGE_NAMES.has(typed)) return word;
  const [, name] = SHORTENED.find(([forms]) => forms.test(typed)) ?? [];
  return name ?? BY_CONSONANTS.get(consonantsOf(typed)) ?? word;
}

export function fieldsOf(rows: readonly (readonly [field: AmountField, words: string])[]) {
  return new Map(rows.flatMap(([field, words]) => [...wordSet(words)].map(word => [word, field] as const)));
}

/** Its first letters, as in "disc", or its consonants, as in "asm", "dlvry" and "delv". */
function shortForms(name: string): RegExp {
  // "Deliver" is no short form.
  const start = name.slice(0, 3) + [...name.slice(3, 6)].reduceRight((rest, letter) => `(?:${letter}${rest})?`, "");
  const [first = "", second = "", ...others] = consonantsOf(name);
  const consonants = `${first}${name[1] === second ? "" : `${name[1]}?`}${second}+(?=.)${others.join("?")}?`;
  return new RegExp(`^(?:${start}|${consonants})$`);
}
