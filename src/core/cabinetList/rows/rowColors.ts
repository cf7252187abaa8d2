import { COLOR, colorsIn, withoutOtherColors } from "../../language/colors";
import { everywhere, pattern } from "../../language/patterns";
import { isHarmless } from "../../language/plainWords";
import { theOnly } from "../../values/lists";
import { withoutPlace } from "../item/itemText";

/** Colors of the wall and base cabinets. Null if the list doesn't say. */
export interface KitchenColors {
  readonly wall: string | null;
  readonly base: string | null;
}

/** Row of a list in which the app looks for colors. A color in a title or remark applies to the items above or below it. */
type ColorRow = Readonly<{ text: string; isTitle: boolean; isRemark: boolean }>;

/** Words for wall cabinets. "Walls" is included only near "bases" or "lowers", because it may also mean painted walls. */
const WALLS =
  /uppers?|tops?|(?:wall|upper|top) cab(?:inet)?s|walls(?=.{0,50}\b(?:bases|lowers)\b)|(?<=\b(?:bases|lowers)\b.{0,50})walls/;
/** Words for base cabinets. Includes "island", because an island has no wall cabinets. */
const BASES = /lowers?|low|bottoms?|(?:base|lower|bottom) cab(?:inet)?s|(?<!(?:drawer|sink|corner) )bases|island/;
/** Color of the wall or base cabinets: "white uppers", "uppers in white", "white on top". */
const OF_KIND = everywhere`\b(${COLOR}) \(?(?:(?:shaker|on|for|up|down|in|the) )*(?:(${WALLS})|${BASES})\b|\b(?:(${WALLS})|${BASES})(?: (?:in|is|are|all))*[^\w,;]{1,3}(${COLOR})\b`;
const OF_ALL = /\b(?:all|everything|cabinets|(?<![a-z] )(?:(?:cabinet|door|kitchen) )?(?:colou?r|finish|style))\b/;
/** Words that may surround a color without changing its meaning: "make all cabinets white". */
const MEANT =
  /\b(?:all|everything|cabinets|colou?rs?|finish|style|doors|subject|job|apt|lot|are|have|those|there|re|rest|going|with|make|get|order|price|pricing|following)\b/g;
/** Color of single items, not of all: "gray outlet covers", "the 24s navy". Excludes "gray please". */
const OF_SOME = pattern`\b${COLOR} (?!shaker|finish|cab|kitchen|bath|doors?|vanit|one|please|pls|thank|for|on|in|and|again|this|every|instead|green|blue)[a-z]|\bthe \d|\d of\b|\b\d{4}\b|(?<!\bthis )\bone\b|\bthem\b`;
/** Color at the end of a text: "Black", "Island - walnut", "in cherry please". */
const LAST = pattern`(?:^|\bin |[-:(] ?)${COLOR}\W*(?:please\W*)?$`;
const ANY_COLOR = everywhere`\b${COLOR}\b`;
const CLAUSE_END = /[,;:.!()]| - /;
/** Words that are clearly colors. "Maple", for example, may also be a street. */
const USUAL = /white|gr[ae]y|navy|shaker/;
const ONLY_NAME = /^\W*[a-z]+(?: [a-z]+)?\W*$/i;

/**
 * Colors that apply to each row: from its own text, from the latest title above it, or from a remark below. Null if
 * there are none.
 */
export function rowColors(rows: readonly ColorRow[]): readonly (KitchenColors | null)[] {
  const said = rows.map(({ text, isTitle, isRemark }) => {
    const isItem = !isTitle && !isRemark;
    return { text, isTitle, isItem, own: isItem && !isAboutAll(text) ? null : colorsSaid(text) };
  });
  const signs = said.map(({ isItem, own }) => (isItem ? "i" : own ? "c" : "")).join("");
  const isBelow = /^i.*c$/.test(signs); // a cart has "Color: gray" below each item, and a letter ends with "all in gray"
  let here: KitchenColors | null = null;
  const colors = (isBelow ? said.reverse() : said).map(({ text, isTitle, isItem, own }) => {
    if (!/\d/.test(text) && !own && colorsIn(text).length > 0) here = null; // "Vanity in white" ends the color from above
    if (isItem) return own ?? here;
    if (own && !(isBelow && /island/i.test(text)))
      here = { wall: own.wall ?? here?.wall ?? null, base: own.base ?? here?.base ?? null };
    else if (!isBelow && (isTitle || text.endsWith(":") || ONLY_NAME.test(text))) here = null; // "Perimeter" below "Island (navy)"
    return null;
  });
  return isBelow ? colors.reverse() : colors;
}

/** Colors that a text gives to the cabinets. Null if that isn't clear: "white or gray", "the old white ones go". */
function colorsSaid(text: string): KitchenColors | null {
  if (colorsIn(text).length === 0) return null;
  const folded = withoutOtherColors(text);
  const kinds = [...folded.matchAll(OF_KIND)];
  const clauses = folded
    .replace(OF_KIND, " ")
    .split(CLAUSE_END)
    .filter(clause => colorsIn(clause).length > 0);
  const colors = new Set(clauses.flatMap(colorsIn));
  const isClear = colors.size + kinds.length > 0 && colors.size < 2 && clauses.every(isUnderstood);
  const isPlain = USUAL.test(folded) || OF_ALL.test(folded) || LAST.test(folded);
  if (!isClear || !isPlain) return null;
  const of = (isWall: boolean) => {
    const [, before, , , behind] = kinds.find(([, , wall, other]) => isWall === Boolean(wall ?? other)) ?? [];
    return before ?? behind ?? theOnly([...colors]);
  };
  return { wall: of(true), base: of(false) };
}

function isUnderstood(clause: string): boolean {
  const rest = withoutPlace(clause).replace(ANY_COLOR, " ").replace(MEANT, " ");
  return !OF_SOME.test(clause) && (rest.match(/[a-z]{2,}/g) ?? []).every(isHarmless);
}

/**
 * True if a text gives the color of all cabinets: "all in navy", "white on top, gray on the bottom". False for "island
 * in navy".
 */
export function isAboutAll(text: string): boolean {
  const { wall, base } = colorsSaid(text) ?? {};
  return !!wall && !!base && (wall !== base || OF_ALL.test(text.toLowerCase()));
}
