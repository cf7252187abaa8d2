import { ALIASES } from "../../language/aliases";
import { PIECE_FAMILIES } from "../../language/families";
import { type FamilyPhrase, phraseAmong } from "../../language/familyPhrases";
import { pattern } from "../../language/patterns";
import { shapeOf } from "../../language/skuShape";
import { isTelling, wordsOf } from "../../language/words";
import { codesIn } from "../text/tokens";
import { workingText } from "../text/workingText";
import { isCount, tokenOf } from "./splitCounts";

/** What a piece of a row names, as far as that shows without the catalog. */
export interface Named {
  readonly isCode: boolean;
  readonly families: readonly string[];
  readonly sizes: readonly string[];
}

/** After each semicolon and comma, and after the plus of "B24+B18". */
const AFTER_COMMA = /(?<=[;,]|\d\+(?=[a-z]))/;
/** What follows "with" describes the item before, unless it is a counted code. So does `and 18" drawer`. */
const AFTER_AND =
  /(?<= (?:and|then|plus|&|\+) )(?!\d\d\S* drawer$)|(?<= \/ )(?=[a-z]{1,4}\d)|(?<= with )(?=\d\d? [a-z]{1,4}\d|[a-z\d]+ \d\d\S* (?:cabinet|cab|base|wall)s)/;
/** "5 crown 2 scribe", but not "1 door 1 drawer" */
const AFTER_NAME = /(?<=(?:^|\s)\d\d? [a-z ]{4,40} )(?=\d (?!doo|dra|she)[a-z]{4})/;
const PIECE_END = new RegExp(pattern`${AFTER_COMMA}|${AFTER_AND}|${AFTER_NAME}`, "i");
const SEPARATOR_AT_END = /[;,+]?(?: (?:and|then|plus|with|[&+/]))?$/i;
/** Never a feature of a cabinet, as a drawer or a sink is: their name alone is an item. */
const SOLD_APART: ReadonlySet<string> = new Set([
  ...PIECE_FAMILIES,
  ..."LS BF WF ROLLOUT BEP WEP TOUCHUPKIT PAINT".split(" "),
]);
const SIZE = /(?<!\d)\d\d(?!\d)/g;

/**
 * Cuts a row at each comma, semicolon or "and" that another item follows: a code, or a kind of cabinet with a size. Whatever
 * else follows stays with the item before, as in "VSD3621, left" and "B30, 2".
 */
export function splitItems(body: string): readonly string[] {
  const pieces = body.split(PIECE_END);
  // In "2, B15, 3, B30" each count belongs to what follows it, which `splitCounts` knows.
  if (pieces.length < 2 || isCount(tokenOf(pieces[0] ?? ""))) return body === "" ? [] : [body];
  const items = [""];
  let current: Named | null = null;
  for (const piece of pieces) {
    const named = namedIn(piece);
    if (named && current && !isSameItem(named, current)) items.push(piece);
    else items[items.length - 1] += piece;
    current = named ?? current;
  }
  return items.length === 1 ? items : items.map(item => item.trim().replace(SEPARATOR_AT_END, "").trim());
}

export function namedIn(piece: string): Named | null {
  const working = workingText(piece);
  const [code] = codesIn(working);
  if (code) {
    const { family, dims } = shapeOf(code);
    return { isCode: true, families: ALIASES.get(family)?.families ?? [family], sizes: dims };
  }
  if (/^\S+ \d\d\S* cab(?:inet)?s\b/.test(working)) return { isCode: false, families: [], sizes: [] };
  const sizes = working.match(SIZE) ?? [];
  const words = wordsOf(working);
  const phrase = phraseAmong(words);
  return phrase && (sizes.length > 0 || isBareName(phrase, words))
    ? { isCode: false, families: phrase.families, sizes }
    : null;
}

/** "a lazy susan", "2 fillers", "light rail 5 sticks" and "1 trash", but not "recessed toe kick". */
function isBareName(phrase: FamilyPhrase, words: readonly string[]): boolean {
  const isMore = (word: string) => isTelling(word) && !phrase.words.includes(word) && !/^(?:mou?lding|kit)$/.test(word);
  const isCounted = words.some(isCount);
  if (phrase.tail !== "") return isCounted;
  return phrase.families.every(family => SOLD_APART.has(family)) && (isCounted || !words.some(isMore));
}

/** A code and its description. */
export function isSameItem(left: Named, right: Named): boolean {
  const isSameFamily = left.families.some(family => right.families.includes(family));
  const [ours, theirs] = [left.sizes.join(" "), right.sizes.join(" ")];
  const isSameSize = ours.includes(theirs) || theirs.includes(ours);
  return left.isCode !== right.isCode && isSameFamily && isSameSize;
}
