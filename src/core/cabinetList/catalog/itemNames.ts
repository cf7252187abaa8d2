import { forEachInSteps, type Steps } from "../../http/steps";
import { asciiFold } from "../../language/asciiFold";
import { cleanNumber } from "../../language/skuShape";
import { hasDigit, isTelling, wordsOf } from "../../language/words";
import { addToList } from "../../values/lists";
import { onceForText } from "../../values/once";
import type { CatalogGroup } from "./listCatalog";

export interface ItemName {
  readonly group: CatalogGroup;
  /** Words of the item's name that have no digit. */
  readonly words: readonly string[];
  /** Words of the item's name that have a digit. Extra zeros are removed: "34.50" becomes "34.5". */
  readonly numbers: readonly string[];
}

/** Words in the names of all catalog items, used to find an item by its name. */
export interface ItemNames {
  readonly all: readonly ItemName[];
  /** Items keyed by the words in their names. Words that are too common for a search are left out. */
  readonly byWord: ReadonlyMap<string, readonly ItemName[]>;
}

export function* readingNames(groups: readonly CatalogGroup[]): Steps<ItemNames> {
  const [all, byWord]: [ItemName[], Map<string, ItemName[]>] = [[], new Map()];
  const read = onceForText((text: string) => {
    const written = wordsOf(asciiFold(text));
    return { words: written.filter(word => !hasDigit(word)), numbers: written.filter(hasDigit).map(cleanNumber) };
  });
  yield* forEachInSteps(groups, group => {
    const name = { group, ...read(group.item.name) }; // cached, as a cabinet has the same name in all product lines
    all.push(name);
    for (const word of new Set(name.words)) if (isTelling(word)) addToList(byWord, word, name);
  });
  return { all, byWord };
}
