import { ALIASES } from "../../language/aliases";
import { APART, EXTRA, SPELLED_NUMBER, wholeCount } from "../../language/countWords";
import {
  IMPLIED,
  isCabinetSize,
  isMeasured,
  isWallFamily,
  LEAST_SECOND_SIZE,
  measures,
  NARROWEST_CABINET,
  PIECE_FAMILIES,
} from "../../language/families";
import { familyWords, isPlain, phraseAmong } from "../../language/familyPhrases";
import { HOST } from "../../language/mentions";
import { everywhere, pattern } from "../../language/patterns";
import { shapeOf } from "../../language/skuShape";
import { wordsOf } from "../../language/words";
import type { CatalogGroup } from "../catalog/listCatalog";
import { leftNote, looseNote } from "../count/quantityNotes";
import { saysNothing } from "../text/saysNothing";
import { codesIn } from "../text/tokens";
import { ADDITIONS } from "./besideCode";
import type { Groups } from "./candidates";
import { textBesideCode } from "./itemText";
import { isSure, type ListContext, type Readings } from "./listReading";
import { dimsBesideCodes, type StatedDimension } from "./statedSizes";

interface Mention {
  readonly written: string;
  readonly value: string;
  /** What stands beside it shows that. */
  readonly isSize: boolean;
}

const CHANGES: ReadonlySet<string> = new Set(
  `no not none never without cancel skip return remove drop hold stay keep remain except already received back wrong spare
  stock kit shelf check optional alternate tbd pending separately depends subtract knock longer site fell gone sold stolen
  taken kept another more extra both each per total few some something front less if unless until maybe or and plus later
  gal knob handle faucet hinge reuse relocate`.split(/\s+/),
);
/** Where something goes, and which way it opens. */
const WHEREABOUTS = new RegExp(
  [
    /\b(?:left|right|each|either|both|one|exposed)(?: hand)? (?:sides?|ends?|wall)\b|\bside *$/,
    /^(?!.{0,30}\b(?:both|all|each|kit|yours?|theirs?|instead|wrong|damaged|old|last|previous|before)\b.{0,30}:)[a-z][a-z'.& -]{0,30}(?::| -(?= ))/,
    /^(?:plus|[a-z]+ (?:wants|needs|says|asked))\b/,
    /\b(?:sink|fridge|oven) wall\b|\b(?:false|apron) front\b/,
    /\b(?:left|right) (?:hinges?|open(?:ing)?)\b|\bhinges?:? (?:(?:on|to) )?(?:the )?(?:left|right|l|r)\b|\b(?:full height|butt|with|over) doors?\b|\bdoor (?=hinged|to open)/,
    /\btoo\b(?=\W*$)|(?<=(?<![\w.])\d\d?(?:\.\d)? ?-?(?:"|''|inch(?:es)?|in\.?)? ?)(?:wide|tall|high|deep)\b|\b(?:wide|tall|high|deep)(?= \d)/,
  ]
    .map(({ source }) => source)
    .join("|"),
  "g",
);

/** Not the three drawers of "3db18". */
const NUMBER = everywhere`(?:${APART}|(?<=\dx))(?<![/-])(?!^1[.)] )x?(\d{1,3}(?!\d|(?<=\b3)db\d)(?:[./]\d+)?|${SPELLED_NUMBER})`;
/** Beside a count "the old one" and "the 36" only speak of a cabinet. */
const ONE_OF_THEM = /\b(?:[a-z]+ one|the \d\d)\b/g;
/** How many characters after a number are looked at. */
const CONTEXT = 24;
const OWN_SIZE = /^ ?(?:"|''|-?inch(?:es)?\b|in\b|(?:w|h|d|dp|wide|high|tall|deep|depth|width|height)\b)/;
/** A length on a wall, or what a cabinet comes with. */
const ELSEWHERE = pattern`^ ?(?:'(?!')|(?:ft|feet|foot|lf|lin|linear)\b)|${EXTRA}|^ [a-z]{3,}\.? (?:shel|door|drawer)`;
/** Without a count, one may be too few. "DB24-3" has three drawers, or there are three; "toe kick 8" is as long, or as many; so is "B24 - 24". */
const SEVERAL_OF =
  /\bfor (?:all|every|the (?:whole|entire))|(?<=\bv?db\d{2,4}-)\d\b|(?<=\b(?:kick|rail|mou?lding) )\d$|(?<=^(?:w\d\d|[a-z]?b|ls)(\d\d) - )\1$|(?<!\b(?:for|the) )\b(?:each|per [a-z]+|(?:cabinet|cab|base|upper|lower|filler|panel|wall|kick|rail|tray|mou?lding|[a-z]{1,4}\d{2,})s|vanities|pantries)\b(?!:)/;
/** A drawer base has three, so "two drawer base" may be two, and "B36-3D" may be one. "1 W1836 over each B18" may be several. */
const UNCLEAR =
  /(?<=[a-z"] )(?:per|each|every)\b(?!:)|(?<=\b[a-z]{1,4}\d{2,6}[a-z]? )(?:doors?|shelf|shelves)\b|^(?:2|two)(?= drawer base\b)|(?<=\b(?!v?db)[a-z]{1,4}\d{2,4}-)[3-9]d\b/;
/** "A 24 base cabinet with two trays" */
const WITH_ADDITION = /\b(?:base|wall|cabinet|vanity|pantry)\b.* with(?= )/;
/** Only trim is ordered by its length. */
const LENGTH_OF = /^\W*\d+ ?(?:'|ft\b|feet\b|foot\b|lf\b)(?= (?:of|run)\b| [a-z]+\d)/;
/** "The basement got 2 B30", "sinc base 33" */
const LEAD = /[^,;:.()]{0,80}(?=\b(?:[a-z]{1,4}\d|base\b))/;
const LEAST_PRICE = 100;
const WORD = /(?<!\S)\S{0,12}\?|(?<![\w.?'-])[a-z]{2,}(?!\w|-[a-z]*\d)/g;

/**
 * What has no place in what a text was read as: a word that isn't the item's, a number that is neither a size of it nor its
 * one count. `rest` is the text without its count. Null where all is accounted for.
 */
export function leftOver(text: string, rest: string, readings: Readings, context: ListContext): string | null {
  const items = readings.flatMap(({ candidates }) => candidates);
  // What is open is asked about anyway, unless the rest of the list settles its height.
  const isAsked = !readings.every(isSure) && !items.every(({ family }) => isWallFamily(family));
  if (items.length === 0 || isAsked) return null;
  const counts = readings.flatMap(({ quantity }) => quantity ?? []);
  const unsaid = text !== rest ? [] : counts.length > 0 ? counts : [1];
  const described = readings.length > 1 ? rest : textBesideCode(rest);
  const odd =
    looseNumber(text === rest ? rest : described.replace(ONE_OF_THEM, " "), items, unsaid) ??
    sizeAsCount(counts, items, text, rest);
  if (odd) return looseNote(`${odd}`);
  const isDefinite = counts.length > 0 || (codesIn(rest).length === 0 && /\d\d/.test(rest));
  const [lead = ""] = LEAD.exec(rest) ?? [];
  const isOdd = (word: string) =>
    !isOwn(word, items, context) && (!isDefinite || lead.includes(word) || mayChange(word));
  const word =
    rest.match(HOST)?.[0] ??
    rest.match(UNCLEAR)?.[0] ??
    (items.every(({ family }) => ADDITIONS.has(family)) ? rest.match(WITH_ADDITION)?.[0] : null) ??
    (items.every(({ family }) => PIECE_FAMILIES.has(family)) ? null : rest.match(LENGTH_OF)?.[0]) ??
    (counts.length === 0 ? rest.match(SEVERAL_OF)?.[0] : null) ??
    codesIn(rest).find(code => isStrange(code, items)) ??
    (described.replace(WHEREABOUTS, " ").match(WORD) ?? []).find(isOdd);
  return word ? leftNote(word) : null;
}

/** One that is neither a size of the items nor one of these counts. */
export function looseNumber(text: string, items: Groups, counts: readonly number[]): string | undefined {
  const used = new Set([...counts.map(String), ...items.flatMap(sizesOf)]);
  const implied = new Set(items.flatMap(({ family }) => Object.values(IMPLIED.get(family) ?? {})));
  const numbers = numbersIn(text);
  // In "a 15 and a 12" the second isn't how deep the first is.
  const isImplied = ({ value, isSize }: Mention) => implied.has(value) && (isSize || numbers.length > 2);
  return numbers.find(each => !used.has(each.value) && !isImplied(each))?.written ?? misfit(text, items);
}

/** "W3036, 36 wide" */
function misfit(text: string, items: Groups): string | undefined {
  const lacks = (item: CatalogGroup, { value, role }: StatedDimension) =>
    role !== null && role !== "length" && isMeasured(item, role) && !measures(item, role, value);
  const dims = dimsBesideCodes(text).filter(({ value }) => Number(value) >= NARROWEST_CABINET);
  return dims.find(size => items.every(item => lacks(item, size)))?.value;
}

/** In another seller's code more may be said than in the words beside it: "WER2436 easy reach wall". */
function isStrange(code: string, items: Groups): boolean {
  const letters = shapeOf(code.replace(/^\d+/, "")).family;
  const isPlain = items.every(({ family, tail }) => (family === "B" || family === "W") && tail === "");
  const known = ALIASES.get(letters)?.families ?? [];
  const isKnown = items.some(({ family }) => letters.endsWith(family) || known.includes(family));
  return isPlain && letters.length > 1 && !isKnown;
}

/** Behind an item with a count, or with its size described, hardly any word changes what is ordered. */
function mayChange(word: string): boolean {
  const kind = phraseAmong(wordsOf(word));
  const isKind = kind !== null && !isPlain(kind);
  return isKind || word.endsWith("?") || /[^e]ed$/.test(word) || CHANGES.has(word.replace(/s$/, ""));
}

function isOwn(word: string, items: Groups, { catalog: { names } }: ListContext): boolean {
  if (word.includes("?")) return false;
  const isOf = (item: CatalogGroup, each: string) =>
    familyWords(item).has(each) || (names.result.all[item.order]?.words.includes(each) ?? false);
  const isKnown = (each: string) => saysNothing(each) || items.some(item => isOf(item, each));
  return items.some(({ key }) => key.includes(word)) || wordsOf(word).every(isKnown);
}

/** In "18 trash pull out" and "3 x 30 filler" the number may be a size, and in "B18 x 24" it may be how deep that is. */
function sizeAsCount(counts: readonly number[], items: Groups, text: string, rest: string): number | undefined {
  const isTrim = items.every(({ family }) => PIECE_FAMILIES.has(family));
  return counts.find(count => {
    const isSecond = new RegExp(`\\d"? ?x ?${count}(?!\\d)`).test(text);
    if (isSecond && count > LEAST_SECOND_SIZE) return isCabinetSize(count) && !isTrim;
    const mayBeWidth = count >= NARROWEST_CABINET || new RegExp(`(?<!\\d)${count} ?x ?\\d`).test(text);
    const isOwn = items.some(({ dims }) => dims.includes(`${count}`));
    return mayBeWidth && isOwn && !new RegExp(`(?<!\\d)${count}(?!\\d)`).test(rest);
  });
}

/** Those that may be a size or a count of the item, and no price. */
function numbersIn(text: string): readonly Mention[] {
  return [...text.matchAll(NUMBER)].flatMap(({ 0: stretch, 1: written = "", index }) => {
    const after = text.slice(index + stretch.length, index + stretch.length + CONTEXT);
    const before = text.slice(Math.max(index - 4, 0), index + stretch.length - written.length);
    const isSize = /\d["']* ?x ?$/.test(before) || OWN_SIZE.test(after);
    const value = wholeCount(written);
    const isOther =
      (value === null && !written.includes("/")) || Number(value) >= LEAST_PRICE || (!isSize && ELSEWHERE.test(after));
    return isOther ? [] : [{ written, value: `${value ?? written}`, isSize }];
  });
}

function sizesOf({ dims, family }: CatalogGroup): readonly string[] {
  return PIECE_FAMILIES.has(family) ? [...dims, "8", "96"] : dims;
}
