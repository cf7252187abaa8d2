import { listCatalogOf } from "../../cabinetList/catalog/listCatalog";
import { lineIn } from "../../cabinetList/catalog/listDefaults";
import { colorKind, skuProductLine } from "../../catalog/sku";
import { COLOR, colorsIn } from "../../language/colors";
import { isLightWord } from "../charges/namedItems";
import { phrases, wordSet } from "../words/phrases";
import { isNamed, type LineRequest, type Names, namesIn, namesItem, namesOther } from "./lineRequests";
import { ADDITION, CHANGES, linesAsked, OTHER_TOPIC, verbsOf } from "./lineVerbs";
import { draftWords, type Items, spokenSKU } from "./skuWords";

/**
 * Words that refer to items named before: "them", "the white ones". "Those" matches only without a noun, unlike in
 * "those drawers".
 */
const REFERENT = phrases(
  `the (${COLOR.source}|old|original) (1|cabinets?|stuff)`,
  "them|they|it|the \\S+ ones?|(that|this|last|first|other|each|every) (one|\\d+)",
  "(all|both|half|each|those|these|that|this)(?=$| (of them|stays?|is|are|come|comes|can|should|must|has|have|needs?|go|off|out|away|for|with|to|into|from|please|instead|now|down))",
);
const ALL = phrases(
  "everything|(the|all|my|our|those|these|any) [the] (cabinets|items|lines|rest|others)|every (cabinet|item|line|thing)|(it|them) all|(?<!after )all(?=$)",
);
/** Words for all other items: "keep the pantry, everything else goes". */
const OTHERS = phrases("else|others?|rest");
/** Matches requests to change items named before: "swap them for b36s", but not "make it four b30s". */
const CHANGES_REFERENT = new RegExp(
  `(?!make (?:it|that) \\d+ )${CHANGES.source}\\s+(?:out\\s+|off\\s+)?${REFERENT.source}`,
  "u",
);
const WANTED = phrases("want*|need*|like*|love*|gonna|gimme|do|put|give|use|include|have|get|(ll|will|would) take");
/** Number that must be a price: "the b30s are 250 each now". */
const PRICED = /(?<![\w.-])\d{2,}(?![\w″])/;
/** Matches "it's one", which corrects a quantity: "I typed two sink bases and it's one". */
const IS_SO_MANY = /^(?:it|that|there)(?:'s| is) (?!0$)\d+$/;
const PICKED = /\bthe (?:\d+ )?(?=(small|short|narrow)?)(small|short|narrow|bigg?|larg|wide?|tall)(?:e?r|est|e)? /;
/** Places whose cabinets only the AI can know. */
const PLACE =
  "island|peninsula|perimeter|(wet |coffee |breakfast |)bar|laundry|mudroom|pantry wall|(left|right|back|long|short|sink|stove|range|fridge|window) wall|garage|basement|bath|bathroom|powder room|kitchen|kitchenette|office|closet|hutch|nook|butler's pantry";
/** Matches the removal of a place: "take the island out", but not "take it off the island" or "no island in navy". */
const PLACE_GONE = phrases(
  `(?<!(on|off|of|from|for|in|at|by|to|over|around) ((the|his|her|their|a) |)(\\w+ |))(${PLACE})( (room|area|cabinets|part|side)|)('s|)( (is|can|should|must|will|has|needs|to|come|comes|go|goes|gone|out|off|away|altogether|completely|entirely|after all|anymore|for now|at all|now|too|please|either)){0,4}(?=$)`,
);
/** Finds the color by which the user picks items: "the white one". */
const COLORED = new RegExp(`\\bthe (${COLOR.source}) (?!and |or )\\S`);
/** Words that compare heights. Others, such as "small", compare widths. */
const HEIGHTS = wordSet("short, tall");
/** Matches requests about a line's price or fee. "Drop the price of the b30s" doesn't remove the b30s. */
const OF_LINE = /\b(?:price|cost|rate|discount|delivery|fee|charge)s? (?:of|on|for|from)\b/;
/** Maximum number of clauses between "those" and the items that the word refers to. */
const REACH = 10;

/** Options for checking whether the user asked to remove a line. */
interface Removal {
  /** True if the AI's answer adds no item that could replace the line. "Change the b30" then doesn't remove the b30. */
  readonly counted: boolean;
  /** True if some pieces of the line get a new color. "Swap one b30 for a gray one" then doesn't remove the other b30s. */
  readonly isBesides?: boolean;
  /** Quantity of the line. With more than one, "take one of the b30s off" doesn't remove the line. */
  readonly quantity?: number;
  /** Items that the user's words are compared with, to see which item they fit best. */
  readonly rivals?: Items;
}

/** Whether the user asked to remove the line with this SKU. */
export function removalAsked(
  heard: readonly string[],
  sku: string,
  items: Items,
  { counted, isBesides = false, quantity = 1, rivals = items }: Removal,
): boolean {
  const asked = linesAsked(heard, items);
  const kept = asked.findLastIndex(request => keeps(sku, request, items));
  return asked.some(
    (request, place) =>
      place > kept &&
      (!isBesides || (verbsOf(request).takes && !verbsOf(request).swaps)) &&
      !(kept >= 0 && (OTHERS.test(request.text) || ALL.test(request.text))) &&
      (isNamed(sku, request, rivals)
        ? mayGo(request, items)
        : ((verbsOf(request).changes || verbsOf(request).isUnknown) && pointsAt(sku, request, items)) ||
          mayStandThere(sku, request, asked, items)) &&
      !OF_LINE.test(request.text) &&
      !spares(sku, request, items) &&
      !isPart(sku, request, quantity, items) &&
      isPicked(sku, request, rivals, items) &&
      isInColor(sku, request, items) &&
      (!counted || verbsOf(request).takes || !verbsOf(request).changes || namesOther(sku, request)),
  );
}

/** Whether an item fits a comparison of sizes, such as "the taller ones". True if the clause has no comparison. */
function isPicked(sku: string, request: LineRequest, rivals: Items, items: Items): boolean {
  const [found, isSmall, side] = PICKED.exec(request.text) ?? [];
  if (!found) return true;
  const place = side && HEIGHTS.has(side) ? 1 : 0;
  const sizeOf = (each: string) => Number(draftWords(items).result.kinds.get(each)?.sizes.get(each)?.[place] ?? 0);
  const named = rivals.filter(each => !namesItem(request) || isNamed(each.sku, request, rivals));
  return named.every(each => (isSmall ? sizeOf(sku) <= sizeOf(each.sku) : sizeOf(sku) >= sizeOf(each.sku)));
}

/**
 * Whether an item may go with a place: "take the island out". Only the AI can know which items stand there, so any may
 * that the user doesn't speak of.
 */
function mayStandThere(sku: string, request: LineRequest, asked: readonly LineRequest[], items: Items): boolean {
  const { text } = request;
  const { changes, takes } = verbsOf(request);
  const isGone = changes && takes && PLACE_GONE.test(text) && !OTHER_TOPIC.test(text);
  const isOnWall = /island/.test(text) && colorKind(sku) === "wall";
  const isAbout = (names: Names) => isNamed(sku, names, items);
  return (
    isGone &&
    !isOnWall &&
    namesIn(text.replace(PLACE_GONE, " "), items).mentions.length === 0 &&
    !asked.some(each => each !== request && (isAbout(each) || isAbout(each.replacing)))
  );
}

/** Whether an item has the color that a clause gives it: "the white one". True if the clause gives no color. */
function isInColor(sku: string, { text }: LineRequest, items: Items): boolean {
  const [, color] = COLORED.exec(text) ?? [];
  const line = color && lineIn(color, listCatalogOf(items));
  return !line || line === skuProductLine(sku);
}

/** Whether a clause that names a line may ask to remove it. Accepts unknown wordings such as "the b30 is history". */
function mayGo(request: LineRequest, items: Items): boolean {
  const { changes, raises, stays, takes } = verbsOf(request);
  if (changes) return true;
  const isToldOf = (word: string) => !isLightWord(word) && !namesItem(namesIn(word, items));
  const isOther =
    stays ||
    raises ||
    takes ||
    request.taken.length > 0 ||
    [WANTED, OTHER_TOPIC, PRICED].some(is => is.test(request.text));
  return !isOther && request.text.split(" ").some(isToldOf);
}

/** Whether the user wants to keep an item: "scrap the whole thing except the b30", or only "that's fine". */
export function isSpared(heard: readonly string[], sku: string, items: Items): boolean {
  return (
    linesAsked(heard, items).some(request => spares(sku, request, items) || keeps(sku, request, items)) ||
    heard.some(reading => isAcceptance(reading, items))
  );
}

/** Whether a text only accepts what the app has told: "that's fine". */
export function isAcceptance(reading: string, items: Items): boolean {
  return isReply(reading, items, request => verbsOf(request).stays && !verbsOf(request).changes);
}

/**
 * Whether a text only replies to what the app has told, and says so in a clause for which `settles` returns true:
 * "that's fine". False if it names an item or another topic.
 */
export function isReply(reading: string, items: Items, settles: (request: LineRequest) => boolean): boolean {
  const requests = linesAsked([reading], items);
  const isOther = (request: LineRequest) =>
    namesItem(request) || namesItem(request.replacing) || verbsOf(request).raises || OTHER_TOPIC.test(request.text);
  return requests.some(settles) && !requests.some(isOther);
}

/** Whether only some pieces of a line are to be removed: "take one of the b30s off". */
function isPart(sku: string, { before, taken, text }: LineRequest, quantity: number, items: Items): boolean {
  const isIt = taken.length === 0 && /\b(?:it|that one)\b/.test(text) && before !== null && isNamed(sku, before, items);
  return (isIt ? before.taken : taken).some(count => count > 0 && count < quantity);
}

/** Whether a clause makes an exception for an item: "everything except the b30", "all the b30s except one". */
function spares(sku: string, { spared }: LineRequest, items: Items): boolean {
  return spared !== "" && (/^(?:(?:just|only) )?\d+$/.test(spared) || isNamed(sku, namesIn(spared, items), items));
}

/**
 * Whether the item `other` may replace the item `sku`. In "the lowers get drawers", a drawer base replaces a base
 * cabinet of the same size.
 */
export function isSwap(heard: readonly string[], sku: string, other: string, items: Items): boolean {
  const isAlike = sku !== other && (isOtherSize(sku, other, items) || sizeOf(sku) === sizeOf(other));
  const isOnTop = linesAsked(heard, items).some(
    request => ADDITION.test(request.text) && isNamed(other, request, items),
  );
  return isAlike && !isOnTop && !linesAsked(heard, items).some(request => keeps(sku, request, items));
}

function sizeOf(sku: string): string {
  return spokenSKU(sku).replace(/\D/g, "");
}

/** Whether two items differ only in size. "Make them 42" replaces one with the other. */
function isOtherSize(sku: string, other: string, items: Items): boolean {
  const { kinds } = draftWords(items).result;
  return sku !== other && kinds.has(sku) && kinds.get(sku)?.family === kinds.get(other)?.family;
}

/**
 * Whether a clause means this item without naming it, as in "take those off". False if it is about something else, such
 * as tax.
 */
function pointsAt(sku: string, request: LineRequest, items: Items): boolean {
  const { text } = request;
  if (OTHER_TOPIC.test(text)) return false;
  if (ALL.test(text)) return !namesItem(request);
  // "No navy" is about the navy cabinets among those named before.
  const [color] = verbsOf(request).takes && !namesItem(request) ? colorsIn(text) : [];
  if (color) {
    return lineIn(color, listCatalogOf(items)) === skuProductLine(sku) && isSubject(sku, request, items, true);
  }
  if (!REFERENT.test(text)) {
    // "The dishwasher doesn't fit otherwise" doesn't refer to an item named before.
    const isOther = OTHERS.test(text) || text.startsWith("the ") || namesItem(request);
    return verbsOf(request).takes && !isOther && isSubject(sku, request, items, false);
  }
  if (namesItem(request)) {
    const place = text.search(CHANGES_REFERENT);
    const before = namesIn(text.slice(0, Math.max(place, 0)), items);
    // "The pantry, she doesn't want it" refers to the pantry, "swap them for pantries" doesn't.
    if (place < 0 || namesItem(before)) return place >= 0 && isNamed(sku, before, items);
  }
  return isSubject(sku, request, items, true);
}

/** Whether the user named this item last. If no item was named yet, returns `mayBeAny`. */
function isSubject(sku: string, request: LineRequest, items: Items, mayBeAny: boolean): boolean {
  let { before } = request;
  for (let left = REACH; before && left > 0 && !namesItem(before); left -= 1) {
    before = before.before;
  }
  if (!before || !namesItem(before)) return mayBeAny;
  // In "the sink base and the b30, drop both", the user means both.
  const isListed = before.opening !== before.text && before.before !== null;
  return isNamed(sku, before, items) || (isListed && isSubject(sku, before, items, false));
}

/** Whether a clause asks to keep an item: "no, keep it", "take the bases off, but not the b36". */
function keeps(sku: string, request: LineRequest, items: Items): boolean {
  const { before, text } = request;
  // "With the exception of the b30, remove all" begins with the item to keep.
  if (text === "" && spares(sku, request, items)) return true;
  if (text.startsWith("not ") && before && verbsOf(before).takes) return isNamed(sku, request, items);
  if (IS_SO_MANY.test(text) && before) return isNamed(sku, before, items);
  // "No crown, the other trim stays" doesn't keep the crown.
  if (OTHERS.test(text) && before && isNamed(sku, before, items)) return false;
  const isKept = verbsOf(request).stays && !verbsOf(request).changes;
  return isKept && (isNamed(sku, request, items) || (!ALL.test(text) && pointsAt(sku, request, items)));
}
