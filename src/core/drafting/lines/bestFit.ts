import { chunks } from "../../language/skuShape";
import { fileUnder } from "../../values/lists";
import { linesAsked } from "./lineVerbs";
import { isOf, itemsOf, type Mention } from "./mentions";
import { mentionsOf, type SaidCount, saidCounts } from "./saidCounts";
import { draftWords, type Items, spokenSKU } from "./skuWords";

/** What was said of one kind of item, with its count. */
interface Said {
  readonly mention: Mention;
  readonly count: SaidCount;
}

/**
 * Whether a new line is the item of the catalog that fits the words best. Another one does so if all that was said for the
 * line is true of it as well, and something else that was said is true of it alone. `skus` are all that the draft and the
 * quote have.
 */
export function fitsBest(heard: readonly string[], skus: readonly string[], quoted: readonly string[], items: Items) {
  const { kinds } = draftWords(items).result;
  const sizesOf = (sku: string) => kinds.get(sku)?.sizes.get(sku) ?? [];
  const sizesIn = (pattern: RegExp) =>
    linesAsked(heard, items).flatMap(({ text }) => (text.match(pattern) ?? []).flatMap(chunks));
  const numbers = sizesIn(/\d+/g);
  const heights = sizesIn(/\d+(?=″ *(?:high|tall))/g);
  const unsaid = (sku: string) => sizesOf(sku).filter(size => !numbers.includes(size)).length;
  const counts = saidCounts(items)(heard);
  const isAllKnown = counts.every(({ of }) => of !== "unknown");
  const said = new Map<string, Said[]>();
  for (const count of counts) {
    for (const mention of mentionsOf(count)) {
      const each = { mention, count };
      for (const sku of itemsOf(mention, items)) fileUnder(said, sku, each);
    }
  }
  return (sku: string, gone: readonly string[], added: readonly string[]): boolean => {
    const isOfKind = (other: string) => kinds.get(other) === kinds.get(sku);
    const named = said.get(sku) ?? [];
    const own = named.filter(({ mention }) => !gone.some(line => isOf(line, mention, items)));
    const others = skus.filter(each => !added.includes(each));
    const theirs = new Set(others.map(spokenSKU));
    const replaced = gone.filter(isOfKind).map(sizesOf);
    const isAlike = (other: string) => gone.some(each => kinds.get(each) === kinds.get(other));
    const isBetter = ([other, all]: [string, readonly Said[]]) => {
      const has = (each: Said) => all.includes(each);
      if (other === sku || theirs.has(spokenSKU(other)) || !own.every(has)) return false;
      const more = all.filter(each => !own.includes(each));
      const isAdded = added.includes(other);
      // "Two bases and a sink base" are both, "a vanity, the 30" is one.
      const counted = own.flatMap(({ count }) => (count.value === null ? [] : count));
      const isCounted = more.some(({ count }) => count.value !== null && !counted.includes(count));
      if (isAdded && counted.length > 0 && isCounted) return false;
      if (replaced.length === 0 && isAlike(other) && named.every(has)) return true;
      if (isAdded && own.length > 0 && isOfKind(other) && unsaid(other) < unsaid(sku)) return true;
      const isTold = ({ mention }: Said) =>
        (mention.code !== "" || (mention.words.size > 0 && !isOfKind(other))) &&
        !others.some(line => isOf(line, mention, items));
      return (own.length > 0 || isAllKnown) && more.some(isTold);
    };
    if ([...said].some(isBetter)) return false;
    // "Two more wall cabinets" are those that the quote has.
    const isQuoted = (line: string) =>
      own.every(({ mention }) => mention.code === "" && mention.sizes.length === 0 && isOf(line, mention, items));
    if (own.length > 0 && gone.length === 0 && !quoted.includes(sku) && quoted.some(isQuoted)) return false;
    // "36 high" is no W3630.
    const [width = ""] = sizesOf(sku);
    const asHeight = heights.filter(size => size === width).length;
    const isHeight = asHeight > 0 && asHeight === numbers.filter(size => size === width).length;
    if (isHeight && !gone.some(line => sizesOf(line)[0] === width)) return false;
    // "Change the 18 to a 15" leaves the height as it is.
    const kind = [...(kinds.get(sku)?.sizes.values() ?? [])];
    const fits = (before: readonly string[]) => {
      const asked = without(
        numbers.filter(size => kind.some(each => each.includes(size))),
        before,
      );
      const changed = (each: readonly string[]) => each.filter((size, place) => size !== before[place]);
      const unasked = without(changed(sizesOf(sku)), asked).length;
      const isCloser = (each: readonly string[]) => without(each, asked).length < unasked;
      return asked.length === 0 || !kind.map(changed).some(each => each.length > 0 && isCloser(each));
    };
    return replaced.length === 0 || replaced.some(fits);
  };
}

function without(all: readonly string[], some: readonly string[]): readonly string[] {
  const rest = [...all];
  for (const each of some) if (rest.includes(each)) rest.splice(rest.indexOf(each), 1);
  return rest;
}
