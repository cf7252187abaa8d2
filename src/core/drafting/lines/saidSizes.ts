import { chunks } from "../../language/skuShape";
import { placesOf } from "./lineCounts";
import { linesAsked } from "./lineVerbs";
import { saidCounts } from "./saidCounts";
import { draftWords, type Items } from "./skuWords";

/**
 * Whether a new line has the sizes that were said, as far as the catalog has its kind in them. `skus` are all that the
 * draft and the quote have: a size that none of them has was said for a line that is there in another one.
 */
export function fitsSizes(heard: readonly string[], skus: readonly string[], items: Items) {
  const { kinds } = draftWords(items).result;
  const sizesOf = (sku: string) => kinds.get(sku)?.sizes.get(sku) ?? [];
  const requests = linesAsked(heard, items);
  const numbers = requests.flatMap(({ text }) => (text.match(/\d+/g) ?? []).flatMap(chunks));
  const named = requests.flatMap(({ mentions, replacing }) => [...mentions, ...replacing.mentions]);
  const had = new Set(skus.flatMap(sizesOf));
  const missed = named.flatMap(({ sizes }) => sizes).filter(size => !had.has(size));
  const unsaid = (sku: string) => sizesOf(sku).filter(size => !numbers.includes(size)).length;
  const counts = saidCounts(items)(heard);
  return (sku: string, gone: readonly string[], added: readonly string[]): boolean => {
    const isOfKind = (other: string) => kinds.get(other) === kinds.get(sku);
    const places = placesOf(sku, counts, items);
    // "A vanity, the 30" is one, and of "fillers, two 3 inch" none is wider.
    const isTaken = (other: string) => {
      const own = placesOf(other, counts, items);
      return places.every(place => own.includes(place) && (place.value === null || own.length === places.length));
    };
    const closer = added.filter(other => isOfKind(other) && unsaid(other) < unsaid(sku));
    if (places.length > 0 && closer.some(isTaken)) return false;
    const kind = [...(kinds.get(sku)?.sizes.values() ?? [])];
    const isIn = (size: string) => kind.some(each => each.includes(size));
    if (unsaid(sku) > 0 && missed.some(isIn)) return false;
    // "Change the 18 to a 15" leaves the height as it is.
    const fits = (before: readonly string[]) => {
      const asked = without(numbers.filter(isIn), before);
      const changed = (each: readonly string[]) => each.filter((size, place) => size !== before[place]);
      const unasked = without(changed(sizesOf(sku)), asked).length;
      const isCloser = (each: readonly string[]) => without(each, asked).length < unasked;
      return asked.length === 0 || !kind.map(changed).some(each => each.length > 0 && isCloser(each));
    };
    const replaced = gone.filter(isOfKind).map(sizesOf);
    return replaced.length === 0 || replaced.some(fits);
  };
}

function without(all: readonly string[], some: readonly string[]): readonly string[] {
  const rest = [...all];
  for (const each of some) if (rest.includes(each)) rest.splice(rest.indexOf(each), 1);
  return rest;
}
