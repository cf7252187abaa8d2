import { onceForEach } from "../values/once";
import { preferLine } from "./candidates";
import type { CatalogGroup, ListCatalog } from "./listCatalog";
import { CHOICE_LIMIT, type ListContext, type ListReading, listReading } from "./listReading";
import { cleanNumber } from "./skuShape";
import type { StatedDimension } from "./statedSizes";
import { hasDigit, isTelling, wordsOf, wordsOfName } from "./words";

interface Name {
  readonly group: CatalogGroup;
  /** Those without a digit. */
  readonly words: readonly string[];
  readonly numbers: readonly string[];
}

const SEVERAL_NOTE = "Several catalog items have these words. Pick one.";

/** The items whose names have all the words and sizes of a text. The name with the least besides is likely the one. */
export function byName(text: string, dims: readonly StatedDimension[], context: ListContext): ListReading | null {
  const wanted = [...new Set(wordsOf(text).filter(isTelling))];
  const matches = namesWith(wanted, context.catalog)
    .filter(name => dims.every(({ value }) => name.group.dims.includes(value) || name.numbers.includes(value)))
    .map(({ group, words }) => ({ group, extra: words.filter(word => !wanted.includes(word)).length }))
    .sort((left, right) => left.extra - right.extra);
  if (matches.length === 0) return null;
  const inLine = (found: typeof matches) =>
    preferLine(
      found.map(match => match.group),
      context.productLine,
    );
  const closest = inLine(matches.filter(match => match.extra === matches[0]?.extra));
  if (closest.length === 1) return listReading("likely", closest, "Matched by name.");
  return listReading(matches.length <= CHOICE_LIMIT ? "choose" : "unmatched", inLine(matches), SEVERAL_NOTE);
}

/** In the catalog's order. */
function namesWith(wanted: readonly string[], catalog: ListCatalog): readonly Name[] {
  const [rarest = []] = wanted
    .map(word => namesByWord(catalog).get(word) ?? [])
    .sort((left, right) => left.length - right.length);
  return rarest.filter(name => wanted.every(word => name.words.includes(word)));
}

const namesByWord = onceForEach((catalog: ListCatalog): ReadonlyMap<string, readonly Name[]> => {
  const byWord = new Map<string, Name[]>();
  for (const name of catalog.groups.map(nameOf)) {
    for (const word of name.words) {
      const names = byWord.get(word);
      if (!names) byWord.set(word, [name]);
      else if (names.at(-1) !== name) names.push(name);
    }
  }
  return byWord;
});

function nameOf(group: CatalogGroup): Name {
  const all = wordsOfName(group.item.name);
  return { group, words: all.filter(word => !hasDigit(word)), numbers: all.filter(hasDigit).map(cleanNumber) };
}
