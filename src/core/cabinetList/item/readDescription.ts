import { LARGEST_BARE_COUNT } from "../../language/countWords";
import { NARROWEST_CABINET, PIECE_FAMILIES, rolesOf } from "../../language/families";
import { type FamilyPhrase, hasTailOf, phraseAmong } from "../../language/familyPhrases";
import { singleSpaced } from "../../language/patterns";
import { wordsOf } from "../../language/words";
import { theOnly } from "../../values/lists";
import { onceForEach } from "../../values/once";
import { inFamilies, type ListCatalog } from "../catalog/listCatalog";
import { byName } from "./byName";
import { askingIfDeep, type Groups, likelyOrChoice, shortlist } from "./candidates";
import { inPieces } from "./inPieces";
import { withoutFronts, withoutPlace } from "./itemText";
import type { ListContext, ListReading } from "./listReading";
import { missingSize } from "./missingSize";
import { bestFitting, describedFit } from "./sizeFit";
import { dimsBesideCodes, dimsOf, type StatedDimension } from "./statedSizes";

/** Item described in words, such as "sink base 36". */
interface Description {
  /** Catalog items of the described kind, in all sizes. */
  readonly pool: Groups;
  readonly dims: readonly StatedDimension[];
  readonly words: readonly string[];
  /** True if the quantity is already known. The numbers in the description are then sizes. */
  readonly isCounted: boolean;
}

const poolsIn = onceForEach((catalog: ListCatalog) =>
  onceForEach((phrase: FamilyPhrase) => inFamilies(catalog, phrase.families).filter(each => hasTailOf(phrase, each))),
);

/** Finds the item for a description such as "base cabinet 15 inch". `stated` is true if the quantity is already known. */
export function readDescription(text: string, context: ListContext, stated: boolean): ListReading | null {
  const cleaned = singleSpaced(withoutFronts(text));
  const placeless = withoutPlace(cleaned);
  const item = phraseAmong(wordsOf(placeless)) ? placeless : overAsWall(cleaned);
  const own = dimsBesideCodes(item);
  const dims = own.length > 0 ? own : dimsOf(cleaned); // roll out tray for b24
  const words = wordsOf(item);
  const phrase = phraseAmong(words);
  const pool = phrase ? poolsIn(context.catalog)(phrase) : [];
  if (!phrase || pool.length === 0) return byName(cleaned, dims, context);
  const description = { pool, dims: inInches(dims, phrase.families), words, isCounted: stated };
  return (
    bySizes(description, context) ?? // base cabinet 15 inch
    withLoneCount(description, context) ?? // lazy susan 2
    bySomeSizes(description, context) ?? // base 30" 4, base 24 or 27
    byNearestSize(description, context) // sink base 31
  );
}

/**
 * Treats a length in feet as an ordinary size: a 3' sink base is 36" wide. Trim keeps its length, because it is sold by
 * length.
 */
function inInches(dims: readonly StatedDimension[], families: readonly string[]): readonly StatedDimension[] {
  if (families.some(family => PIECE_FAMILIES.has(family))) return dims;
  return dims.map(size => (size.role === "length" ? { ...size, role: null } : size));
}

/** Reads "over the stove 30 wide" as a wall cabinet. */
function overAsWall(text: string): string {
  return /\d/.test(text) ? text.replace(/\b(?:over|above) (?:(?:the|a|my) )?[a-z]+/g, " wall ") : text;
}

function bySizes(description: Description, context: ListContext): ListReading | null {
  const fitting = bestFitting(description.pool, group => describedFit(description.dims, group));
  return described(fitting, description, context);
}

/** Treats a small number as the quantity if it isn't a size of the item: "lazy susan 2". */
function withLoneCount(description: Description, context: ListContext): ListReading | null {
  const { pool, dims, isCounted } = description;
  const lone = theOnly(dims.filter(size => !size.isMarked));
  if (isCounted || !lone || !mayBeCount(Number(lone.value), pool)) return null;
  const reading = bySizes({ ...description, dims: dims.filter(size => size !== lone) }, context);
  return reading && { ...reading, quantity: Number(lone.value) };
}

function mayBeCount(number: number, pool: Groups): boolean {
  const mayBeWidth = number >= NARROWEST_CABINET && pool.some(({ family }) => rolesOf(family)[0] === "width");
  return Number.isInteger(number) && number <= LARGEST_BARE_COUNT && !mayBeWidth;
}

/**
 * Finds items by only some of the numbers in a description: the clear sizes, such as `30"`. Without clear sizes, one
 * fitting number is enough.
 */
function bySomeSizes(description: Description, context: ListContext): ListReading | null {
  const { dims, pool } = description;
  const marked = dims.filter(size => size.isMarked);
  if (dims.length < 2 || dims.length === marked.length) return null; // already tried by `bySizes`
  if (marked.length > 0) return bySizes({ ...description, dims: marked }, context);
  const fitting = pool.filter(group => dims.some(size => describedFit([size], group) !== null));
  return described(fitting, description, context);
}

function byNearestSize({ pool, dims }: Description, context: ListContext): ListReading | null {
  const width = dims.find(({ role }) => role === "width" || role === null);
  return width && width.value.length < 4 ? missingSize(pool, width.value, "in the catalog", context) : null;
}

function described(fitting: Groups, { dims, words, isCounted }: Description, context: ListContext): ListReading | null {
  if (fitting.length === 0) return null;
  const depthStated = dims.length >= 3 || dims.some(size => size.role === "depth");
  const notes = { one: ["Matched by description."], several: ["Several sizes fit.", "Pick one."] };
  const reading = likelyOrChoice(shortlist(fitting, words, depthStated, context), notes);
  return inPieces(depthStated ? reading : askingIfDeep(reading), dims, isCounted);
}
