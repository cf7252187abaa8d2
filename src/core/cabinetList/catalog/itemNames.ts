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
    const written = wordsOf(asciiFold(group.item.name));
    const words = written.filter(word => !hasDigit(word));
    const name = { group, words, numbers: written.filter(hasDigit).map(cleanNumber) };
    all.push(name);
    for (const word of new Set(words)) if (isTelling(word)) fileUnder(byWord, word, name);
  });
  return { all, byWord };
}
