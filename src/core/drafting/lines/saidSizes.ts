import type { InventoryItem } from "../../catalog/inventoryItem";
import { chunks } from "../../language/skuShape";
import { isNamed } from "./lineRequests";
import { linesAsked } from "./lineVerbs";
import { saidCounts } from "./saidCounts";
import { draftWords } from "./skuWords";

type Items = readonly InventoryItem[];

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
  const placesOf = (sku: string) =>
    saidCounts(items)(heard).filter(({ of }) => of !== null && typeof of === "object" && isNamed(sku, of, items));
  const unsaid = (sku: string) => sizesOf(sku).filter(size => !numbers.includes(size)).length;
  return (sku: string, gone: readonly string[], added: readonly string[]): boolean => {
    // "A vanity, the 30" is one, and of "fillers, two 3 inch" none is wider.
    const places = placesOf(sku);
    const isTaken = (other: string) => {
      const own = kinds.get(other) === kinds.get(sku) && unsaid(other) < unsaid(sku) ? placesOf(other) : [];
      return places.every(place => own.includes(place) && (place.value === null || own.length === places.length));
    };
    if (places.length > 0 && added.some(isTaken)) return false;
    const sizes = sizesOf(sku);
    const kind = [...(kinds.get(sku)?.sizes.values() ?? [])];
    const isIn = (size: string) => kind.some(each => each.includes(size));
    if (missed.some(isIn) && sizes.some(size => !numbers.includes(size))) return false;
    // "Change the 18 to a 15" leaves the height as it is.
    const fits = (before: readonly string[]) => {
      const asked = without(numbers.filter(isIn), before);
      const changes = kind.map(each => each.filter((size, place) => size !== before[place]));
      const unasked = changes.filter(({ length }) => length > 0).map(each => without(each, asked).length);
      return (
        asked.length === 0 ||
        without(
          sizes.filter((size, place) => size !== before[place]),
          asked,
        ).length <= Math.min(...unasked)
      );
    };
    const replaced = gone.filter(other => kinds.get(other) === kinds.get(sku));
    return replaced.length === 0 || replaced.some(other => fits(sizesOf(other)));
  };
}

function without(all: readonly string[], some: readonly string[]): readonly string[] {
  const rest = [...all];
  for (const each of some) if (rest.includes(each)) rest.splice(rest.indexOf(each), 1);
  return rest;
}
