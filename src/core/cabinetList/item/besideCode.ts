import { isPlain, phraseAmong } from "../../language/familyPhrases";
import { theOnly } from "../../values/lists";
import { type CatalogGroup, inFamilies } from "../catalog/listCatalog";
import { ADDITION_NOTE, isAddition } from "./additions";
import { type Groups, preferLine, rank } from "./candidates";
import { exactHit, fromHit } from "./exactHit";
import { type ListContext, type ListReading, listReading } from "./listReading";
import { describedFit, dimsFit } from "./sizeFit";
import type { StatedDimension } from "./statedSizes";

const SIZES_NOTE = "Matched by its code and the sizes beside it.";

/**
 * The item of a code, as the text around it completes it: "B18 trash" is B18GC, and "W3618, 24 deep" is W361824. Where that
 * describes another item, as in "B36 sink base", the person chooses.
 */
export function asDescribed(
  reading: ListReading,
  words: readonly string[],
  dims: readonly StatedDimension[],
  context: ListContext,
): ListReading {
  const stated = dims.filter(({ isMarked, role }) => isMarked && role !== "length");
  const [coded, ...others] = reading.candidates;
  if (!coded || reading.lined || reading.status === "unmatched" || reading.sizeMissing) return reading;
  const described =
    others.length > 0
      ? ofThoseSizes(reading.candidates, stated)
      : (asDeep(coded, stated, context) ?? otherKind(coded, words, context));
  return described ? { ...described, quantity: reading.quantity } : reading;
}

/** "W3612 over the fridge, 24 deep" */
function asDeep(coded: CatalogGroup, stated: readonly StatedDimension[], context: ListContext): ListReading | null {
  const depth = stated.find(({ role }) => role === "depth")?.value;
  const hit = depth ? exactHit(coded.core + depth, context.catalog) : null;
  return hit && fromHit(hit, context, SIZES_NOTE);
}

/** "W30, 36 high" */
function ofThoseSizes(offered: Groups, stated: readonly StatedDimension[]): ListReading | null {
  const meant = stated.length > 0 ? theOnly(offered.filter(group => describedFit(stated, group) !== null)) : null;
  return meant && listReading("likely", [meant], SIZES_NOTE);
}

function otherKind(coded: CatalogGroup, words: readonly string[], context: ListContext): ListReading | null {
  const phrase = phraseAmong(words);
  if (!phrase || isPlain(phrase) || (phrase.families.includes(coded.family) && phrase.tail === "")) return null;
  const hit = phrase.tail === "" ? null : exactHit(coded.core + phrase.tail, context.catalog);
  if (hit) return fromHit(hit, context, `The code is ${coded.core}, and the words describe ${hit.groups[0]?.core}.`);
  const name = context.catalog.names.result.all[coded.order]?.words ?? [];
  if (phrase.words.every(word => name.includes(word) || coded.key.includes(word))) return null;
  const isMeant = (group: CatalogGroup) =>
    group.tail === phrase.tail && (phrase.tail !== "" || isOfSizes(coded, group));
  const described = inFamilies(context.catalog, phrase.families);
  const other = choice(coded, described.filter(isMeant), context);
  const isWanted = isAddition(phrase) && ["with", "glass"].some(word => words.includes(word)); // not "W3642 to crown"
  return other ?? (isWanted ? listReading("choose", [coded, ...described], ADDITION_NOTE) : null);
}

/** A width alone would fit a panel of that width too. */
function isOfSizes({ dims }: CatalogGroup, group: CatalogGroup): boolean {
  const fit = dimsFit(dims, group);
  return fit === 0 || (fit === 1 && dims.length > 1);
}

function choice(coded: CatalogGroup, described: Groups, context: ListContext): ListReading | null {
  const [first, ...others] = rank(preferLine(described, context.productLine), context);
  if (!first) return null;
  const note = `The code is ${coded.core}, but the words describe ${first.core}. Pick one.`;
  return listReading("choose", [first, coded, ...others], note);
}
