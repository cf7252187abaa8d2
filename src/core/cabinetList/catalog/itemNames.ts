import { forEachInSteps, type Steps } from "../../http/steps";
import { asciiFold } from "../../language/asciiFold";
import { cleanNumber } from "../../language/skuShape";
import { hasDigit, isTelling, wordsOf } from "../../language/words";
import { fileUnder } from "../../values/lists";
import type { CatalogGroup } from "./listCatalog";

export interface ItemName {
  readonly group: CatalogGroup;
  /** Those without a digit. */
  readonly words: readonly string[];
  /** The same, from their second time on. Most names have none. */
  readonly repeats: readonly string[];
  /** Those with a digit, cleaned. */
  readonly numbers: readonly string[];
}

/** The names of a list catalog's items, in its order. */
export interface ItemNames {
  readonly all: readonly ItemName[];
  /** Without the words that are never sought. */
  readonly byWord: ReadonlyMap<string, readonly ItemName[]>;
}

export function* readingNames(groups: readonly CatalogGroup[]): Steps<ItemNames> {
  const all: ItemName[] = [];
  const byWord = new Map<string, ItemName[]>();
  yield* forEachInSteps(groups, group => {
    // A cabinet's product lines follow each other, and often have one name.
    const before = all.at(-1);
    const name = before?.group.item.name === group.item.name ? { ...before, group } : nameOf(group);
    all.push(name);
    const words = name.repeats.length > 0 ? new Set(name.words) : name.words;
    for (const word of words) if (isTelling(word)) fileUnder(byWord, word, name);
  });
  return { all, byWord };
}

function nameOf(group: CatalogGroup): ItemName {
  const all = wordsOf(asciiFold(group.item.name));
  const words = all.filter(word => !hasDigit(word));
  const repeats = words.filter((word, place) => words.indexOf(word) < place);
  return { group, words, repeats, numbers: all.filter(hasDigit).map(cleanNumber) };
}
