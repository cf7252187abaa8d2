import { theOnly } from "../values/lists";
import { splitWhitespace } from "../values/text";
import { byName } from "./byName";
import { type Groups, likelyOrChoice, shortlist } from "./candidates";
import { LARGEST_BARE_COUNT } from "./countWords";
import { isWallFamily, NARROWEST_CABINET, PIECE_FAMILIES, rolesOf } from "./families";
import { type FamilyPhrase, phraseAmong } from "./familyPhrases";
import { inPieces } from "./inPieces";
import { type CatalogGroup, inFamilies } from "./listCatalog";
import type { ListContext, ListReading } from "./listReading";
import { missingSize } from "./missingSize";
import { bestFitting, describedFit } from "./sizeFit";
import { dimsOf, type StatedDimension } from "./statedSizes";
import { wordsOf } from "./words";

/** A description whose words name families of the catalog. */
interface Description {
  readonly families: readonly string[];
  /** The entries that it may mean, in any size. */
  readonly pool: Groups;
  readonly dims: readonly StatedDimension[];
  /** Those besides the ones that name the families. */
  readonly words: readonly string[];
  /** Its part had a count. */
  readonly isCounted: boolean;
}

const FRONT_COUNT = /\b(?<!\d\.)(?:\d|one|two|three|four|five|six) *-?(?:(drawer)|door)s?\b/g;
const ASSEMBLY_WORD = /\b(?:(?:un|pre-?)?assembled|rta)\b/g;
/** Not the second size in `30"x36"`. */
const CODE_WORD = /\b(?!(?<=["'])x\d)[a-z]+\d[a-z\d]*/g;

/** An item that a part's working text describes in plain words. `stated` says whether the part had a count. */
export function readDescription(text: string, context: ListContext, stated: boolean): ListReading | null {
  const cleaned = splitWhitespace(text.replace(FRONT_COUNT, " $1 ").replace(ASSEMBLY_WORD, " ")).join(" ");
  const dims = dimsOf(cleaned.replace(CODE_WORD, " "));
  const described = describedFamilies(wordsOf(cleaned), context);
  if (!described) return byName(cleaned, dims, context);
  const description = { ...described, dims, isCounted: stated };
  return (
    bySizes(description, context) ?? // base cabinet 15 inch
    withLoneCount(description, context) ?? // lazy susan 2
    byNearestSize(description, context) // sink base 31
  );
}

function describedFamilies(
  words: readonly string[],
  { catalog }: ListContext,
): Pick<Description, "families" | "pool" | "words"> | null {
  const phrase = phraseAmong(words);
  if (!phrase) return null;
  const families = wallOrBase(phrase.families, words);
  const pool = inFamilies(catalog, families).filter(group => hasTailOf(phrase, group));
  return pool.length === 0 ? null : { families, pool, words: words.filter(word => !phrase.words.includes(word)) };
}

/** There are fillers, end panels and blind corners for both. */
function wallOrBase(families: readonly string[], words: readonly string[]): readonly string[] {
  if (families.length === 1 || !families.some(isWallFamily)) return families;
  if (words.includes("wall") || words.includes("upper")) return families.filter(isWallFamily);
  return words.includes("base") ? families.filter(family => !isWallFamily(family)) : families;
}

/** An option has to be asked for. A single letter is none, but a cabinet's hand or a shelf's finish. */
function hasTailOf(phrase: FamilyPhrase, { family, tail }: CatalogGroup): boolean {
  return tail === phrase.tail || (phrase.tail === "" && tail.length === 1 && !PIECE_FAMILIES.has(family));
}

function bySizes(description: Description, context: ListContext): ListReading | null {
  const fitting = bestFitting(description.pool, group => describedFit(description.dims, group));
  return fitting.length === 0 ? null : describedReading(fitting, description, context);
}

/** A small number that is no size of the item says how many. */
function withLoneCount(description: Description, context: ListContext): ListReading | null {
  const { families, pool, dims, isCounted } = description;
  const lone = theOnly(dims.filter(size => size.role === null));
  if (isCounted || !lone || !mayBeCount(Number(lone.value), families)) return null;
  const others = dims.filter(size => size !== lone);
  const fitting = pool.filter(group => describedFit(others, group) !== null);
  if (fitting.length === 0) return null;
  return { ...describedReading(fitting, description, context), quantity: Number(lone.value) };
}

function mayBeCount(number: number, families: readonly string[]): boolean {
  const mayBeWidth = number >= NARROWEST_CABINET && families.some(family => rolesOf(family)[0] === "width");
  return Number.isInteger(number) && number <= LARGEST_BARE_COUNT && !mayBeWidth;
}

function byNearestSize({ pool, dims }: Description, context: ListContext): ListReading | null {
  const width = dims.find(({ role }) => role === "width" || role === null);
  return width ? missingSize(pool, width.value, "in the catalog", context) : null;
}

function describedReading(fitting: Groups, { dims, words, isCounted }: Description, context: ListContext): ListReading {
  const depthStated = dims.length >= 3 || dims.some(size => size.role === "depth");
  const reading = likelyOrChoice(shortlist(fitting, words, depthStated, context), {
    one: "Matched by description.",
    several: "Several sizes fit. Pick one.",
  });
  return inPieces(reading, dims, isCounted);
}
