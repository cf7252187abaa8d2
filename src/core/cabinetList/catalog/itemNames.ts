import { forEachInSteps, type Steps } from "../../http/steps";
import { asciiFold } from "../../language/asciiFold";
import { cleanNumber } from "../../language/skuShape";
import { hasDigit, isTelling, wordsOf } from "../../language/words";
import { fileUnder } from "../../values/lists";
import { onceForText } from "../../values/once";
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
  const [all, byWord]: [ItemName[], Map<string, ItemName[]>] = [[], new Map()];
  const read = onceForText((text: string) => {
    const written = wordsOf(asciiFold(text));
    return { words: written.filter(word => !hasDigit(word)), numbers: written.filter(hasDigit).map(cleanNumber) };
  });
  yield* forEachInSteps(groups, group => {
    const name = { group, ...read(group.item.name) }; // A cabinet has one name in all product lines.
    all.push(name);
    for (const word of new Set(name.words)) if (isTelling(word)) fileUnder(byWord, word, name);
  });
  return { all, byWord };
}
