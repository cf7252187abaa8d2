import type { InventoryItem } from "../../catalog/inventoryItem";
import { forEachInSteps, Prepared, type Steps } from "../../http/steps";
import { kindName } from "../../language/kindNames";
import { onceForEach } from "../../values/once";
import { spokenNumbers } from "../../values/spokenNumbers";

type Items = readonly InventoryItem[];

/** What a catalog calls its items. */
export interface DraftWords {
  /** By SKU. */
  readonly names: ReadonlyMap<string, string>;
  readonly spokenSKUs: ReadonlySet<string>;
  /** All words of the names, as `plainWords` gives them. */
  readonly words: ReadonlySet<string>;
  /** Those of most names, and others that tell no item from the others. */
  readonly commonWords: ReadonlySet<string>;
}

/** How salespeople say what the catalog calls otherwise, or more than one of it. */
const CABINET_WORDS: ReadonlyMap<string, string> = new Map([
  ...["upper", "uppers"].map(word => [word, "wall"] as const),
  ...["lower", "lowers", "bases"].map(word => [word, "base"] as const),
  ...["pantries", "vanities"].map(word => [word, word.replace("ies", "y")] as const),
  ["shelves", "shelf"],
  ["boxes", "box"],
  ["moulding", "molding"],
  ["mouldings", "molding"],
]);
/** "Lower the discount" is about no base. */
const LOWER = /\blower (?=(?:the|it|them|that|those|this|my|our|to|by)\b)/g;
const MOST = 0.8;
/** In names they stand for something else than in talk: "take it out" is about no pull-out tray. */
const UNTELLING = "cabinet, with, and, out, off, up, pull, open, half, double, light, return, can, set, for, in".split(
  ", ",
);
/** The longest SKUs are said in four pieces: "side panel 36 96". */
const MOST_PIECES = 4;
const LEADING_ZERO = /0(?<=^[a-z]+0)(?=\d)/;
const SKU_LIKE = /^[a-z]+\d/;
const EACH = new Set(["each", "both", "all", "every", "apiece"]);

/** Kept, and made in steps, since a catalog may have 50,000 items. */
export const draftWords = onceForEach((items: Items) => new Prepared(readingWords(items)));

/** A SKU in the form in which it is spoken: "B30_WS" is "b30", "B09_WS" is "b9". */
export function spokenSKU(sku: string): string {
  return sku
    .toLowerCase()
    .replace(/_[a-z]+$/, "")
    .replace(/[^a-z0-9]/g, "")
    .replace(LEADING_ZERO, "");
}

/** The words of a text, also joined with those after them: "w 30 36" has "w30" and "w3036". */
export function skuForms(text: string): ReadonlySet<string> {
  const spoken = spokenNumbers(text.toLowerCase()).replace(/(?<=\d) ?(?:x|by) ?(?=\d)/g, " ");
  const words = spoken.match(/[a-z0-9]+/g) ?? [];
  const lengths = Array.from({ length: MOST_PIECES }, (_, more) => more + 1);
  return new Set(
    words.flatMap((_, place) =>
      lengths.map(length =>
        words
          .slice(place, place + length)
          .join("")
          .replace(LEADING_ZERO, ""),
      ),
    ),
  );
}

/** Whether a SKU is among the forms, perhaps as more than one: "b30s". */
export function hasSKU(forms: ReadonlySet<string>, spoken: string, spokenSKUs?: ReadonlySet<string>): boolean {
  if (spoken === "") return false;
  const several = `${spoken}s`;
  return forms.has(spoken) || (forms.has(several) && !spokenSKUs?.has(several));
}

/** Each word and number as the catalog would have it: "uppers" is "wall". */
export function plainWords(text: string): readonly string[] {
  const words =
    text
      .toLowerCase()
      .replace(LOWER, " ")
      .match(/[a-z0-9]+/g) ?? [];
  return words.filter(word => word.length > 1).map(word => CABINET_WORDS.get(word) ?? word.replace(/s$/, ""));
}

/** Which of some SKUs the words of a clause name: by the SKU itself, or else by the words of the item's name. */
export function namedIn(words: readonly string[], skus: readonly string[], items: Items): readonly string[] {
  const { spokenSKUs, names } = draftWords(items).result;
  const text = words.join(" ");
  const forms = skuForms(text);
  const said = skus.filter(sku => hasSKU(forms, spokenSKU(sku), spokenSKUs));
  if (said.length > 0 || namesSKU(words, items)) return said;
  const plain = new Set(plainWords(text));
  const scores = skus.map(sku => [...new Set(plainWords(names.get(sku) ?? ""))].filter(word => plain.has(word)).length);
  const best = Math.max(...scores);
  if (best <= 0) return skus.length === 1 ? skus : [];
  const named = skus.filter((_, place) => scores[place] === best);
  return named.length === 1 || words.some(word => EACH.has(word)) ? named : [];
}

/** Whether the words have a SKU, be it one that the catalog lacks. */
export function namesSKU(words: readonly string[], items: Items): boolean {
  const { spokenSKUs } = draftWords(items).result;
  return (
    words.some(word => SKU_LIKE.test(word.replaceAll("-", ""))) ||
    [...skuForms(words.join(" "))].some(
      form => SKU_LIKE.test(form) && [form, form.replace(/s$/, "")].some(spoken => spokenSKUs.has(spoken)),
    )
  );
}

function* readingWords(items: Items): Steps<DraftWords> {
  const names = new Map<string, string>();
  const spokenSKUs = new Set<string>();
  const counts = new Map<string, number>();
  yield* forEachInSteps(items, item => {
    const { sku } = item;
    // Its name may say no more than "Base Cabinet SB36".
    const name = `${item.name} ${kindName(sku)}`;
    names.set(sku, name);
    spokenSKUs.add(spokenSKU(sku));
    for (const word of new Set(plainWords(name))) counts.set(word, (counts.get(word) ?? 0) + 1);
  });
  const common = [...counts].filter(([, count]) => count >= MOST * items.length).map(([word]) => word);
  const commonWords = new Set([...UNTELLING, ...common]);
  return { names, spokenSKUs, words: new Set(counts.keys()), commonWords };
}
