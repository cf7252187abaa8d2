import { FAMILY_PHRASES } from "../../language/familyPhrases";
import { chunks } from "../../language/skuShape";
import { wordsOf } from "../../language/words";
import { onceForEach } from "../../values/once";
import { wordSet } from "../words/phrases";
import { type DraftWords, draftWords, type Items, spokenSKU, UNTELLING } from "./skuWords";

/** What a person says of one kind of item: "the 36 inch sink base", "b30s". */
export interface Mention {
  /** Its SKU as it is spoken. Empty without one. */
  readonly code: string;
  readonly words: ReadonlySet<string>;
  readonly sizes: readonly string[];
}

/** They may stand between the words of one mention. */
const LINKS = wordSet(
  "of, with, inch, wide, high, tall, deep, cabinet, unit, one, regular, plain, normal, ordinary, simple, standard, light, x, out, open, pull",
);
/** "Lower the discount" is about no base, and "scratch the 21" about no touch-up kit. */
const LOWER = /\b(?:lower|scratch) (?=(?:the|it|them|that|those|this|my|our|to|by|than)\b)/g;
/** Of a SKU, be it one that the catalog lacks. */
const CODE = /^[a-z]{1,4}\d/;

/** What a text names in which each number says what it is. */
export function mentionsIn(text: string, items: Items): readonly Mention[] {
  const { spokenSKUs, words: kindWords } = draftWords(items).result;
  const mentions: { code: string; words: Set<string>; sizes: string[] }[] = [];
  let isOpen = false;
  for (const token of text.replace(LOWER, " ").match(/\d+″|[a-z0-9][a-z0-9-]*/g) ?? []) {
    const isSize = token.endsWith("″");
    const hand = `${mentions.at(-1)?.code}${token.charAt(0)}`;
    // "VSD3621 with the drawers on the left."
    if (/^(?:left|right|[lr])$/.test(token) && spokenSKUs.has(hand)) (mentions.at(-1) as { code: string }).code = hand;
    const code = isSize ? "" : codeIn(token, spokenSKUs);
    const words = isSize || code ? [] : LINKS.has(token) ? [token] : wordsOf(token);
    const telling = words.filter(word => kindWords.has(word));
    if (!isSize && !code && telling.length === 0) {
      isOpen &&= words.every(word => LINKS.has(word));
      continue;
    }
    const before = mentions.at(-1);
    // "Two of those spice pull-out thingys, the 9 inch ones."
    const isItsSize = isSize && before?.code === "" && before.sizes.length === 0;
    const last = (isOpen && !(code && before?.code)) || isItsSize ? before : null;
    const mention = last ?? { code: "", words: new Set<string>(), sizes: [] };
    if (!last) mentions.push(mention);
    isOpen = true;
    mention.code ||= code;
    if (isSize) mention.sizes.push(...chunks(token.slice(0, -1)));
    for (const word of telling) mention.words.add(word);
  }
  return mentions;
}

/** "Side" is no side panel. */
export function namesKind(words: ReadonlySet<string>): boolean {
  return FAMILY_PHRASES.some(({ words: phrase }) => {
    const telling = phrase.filter(word => !UNTELLING.has(word));
    return telling.length > 0 && telling.every(word => words.has(word));
  });
}

function codeIn(token: string, spokenSKUs: DraftWords["spokenSKUs"]): string {
  const spoken = spokenSKU(token);
  const single = spoken.replace(/s$/, "");
  return spokenSKUs.has(spoken) ? spoken : spokenSKUs.has(single) || CODE.test(token) ? single : "";
}

/** Whether a mention is of an item: the catalog has none that it names better. */
export function isOf(sku: string, mention: Mention, items: Items): boolean {
  const { code } = mention;
  if (code === "") return bestNamed(items)(mention).has(sku);
  // A vanity has its drawers on the left or on the right.
  const spoken = spokenSKU(sku);
  // "The w15s."
  const isStart = /^\d/.test(spoken.slice(code.length)) && !draftWords(items).result.spokenSKUs.has(code);
  return code === spoken || (spoken.startsWith(code) && (isStart || /^[lr]$/.test(spoken.slice(code.length))));
}

const bestNamed = onceForEach((items: Items) =>
  onceForEach((mention: Mention): ReadonlySet<string> => {
    const { sizes, words } = mention;
    // "30 x 30" is no B30, and "36 by 30" no W3036.
    const isOfSize = (own: readonly string[]) => {
      let place = 0;
      for (const size of own) if (size === sizes[place]) place += 1;
      return place === sizes.length;
    };
    const kinds = [...new Set(draftWords(items).result.kinds.values())].flatMap(kind => {
      const skus = [...kind.sizes].filter(([, own]) => isOfSize(own)).map(([sku]) => sku);
      const said = [...words].filter(word => kind.all.has(word));
      const isNamed = skus.length > 0 && (said.length > 0 || words.size === 0);
      return isNamed ? { skus, said, unsaid: [...kind.own].filter(word => !words.has(word)) } : [];
    });
    const isBetter = (one: (typeof kinds)[number], other: (typeof kinds)[number]) =>
      one.said.length > other.said.length && contains(one.said, other.said);
    const best = kinds.filter(kind => words.size === 0 || !kinds.some(other => isBetter(other, kind)));
    const skus = best.flatMap(each => each.skus);
    // "The thirties" are 30 wide, if any are.
    const isWide = (sku: string) => draftWords(items).result.kinds.get(sku)?.sizes.get(sku)?.[0] === sizes[0];
    const wide = words.size === 0 ? skus.filter(isWide) : [];
    return new Set(wide.length > 0 ? wide : skus);
  }),
);

function contains(all: readonly string[], some: readonly string[]): boolean {
  return some.every(each => all.includes(each));
}

const EACH = new Set(["each", "both", "all", "every", "apiece"]);

/** Which of some SKUs the words of a price are about. */
export function namedIn(words: readonly string[], skus: readonly string[], items: Items): readonly string[] {
  const mentions = mentionsIn(words.join(" ").replace(/(?<=\d) inch\b|(?<=\b(?:\d\d){1,2})s\b/g, "″"), items);
  if (mentions.length === 0) return skus.length === 1 ? skus : [];
  const named = skus.filter(sku => mentions.some(mention => isOf(sku, mention, items)));
  return named.length === 1 || mentions.some(({ code }) => code !== "") || words.some(word => EACH.has(word))
    ? named
    : [];
}
