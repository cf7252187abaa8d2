import { FAMILY_PHRASES } from "../../language/familyPhrases";
import { chunks } from "../../language/skuShape";
import { wordsOf } from "../../language/words";
import { onceForEach } from "../../values/once";
import { wordSet } from "../words/phrases";
import { type DraftWords, draftWords, type Items, spokenSKU, UNTELLING } from "./skuWords";

/** Item as the user names it: "the 36 inch sink base", "b30s". */
export interface Mention {
  /** SKU in its spoken form, such as "b30". Empty if the user said no SKU. */
  readonly code: string;
  readonly words: ReadonlySet<string>;
  readonly sizes: readonly string[];
}

/** Words that may connect the parts of a name, such as "with" in "base with drawers". */
const LINKS = wordSet(
  "of, with, inch, wide, high, tall, deep, cabinet, unit, one, regular, plain, normal, ordinary, simple, standard, light, x, out, open, pull",
);
/** Matches "lower" and "scratch" as verbs. "Lower the discount" doesn't mean a lower cabinet. */
const LOWER = /\b(?:lower|scratch) (?=(?:the|it|them|that|those|this|my|our|to|by|than)\b)/g;
/** Finds "pull out" after a SKU, which names a spice cabinet: "b9 pull out". Elsewhere it may be a verb. */
const PULL_OUT = /(?<=\b[a-z]\d+s? )pull[- ]?outs?\b/g;
/** Start of a SKU, even of a SKU that the catalog doesn't have. */
const CODE = /^[a-z]{1,4}\d/;

/** Finds the items that a text names. The text must come from `lineText`, which marks sizes with "″". */
export function mentionsIn(text: string, items: Items): readonly Mention[] {
  const { spokenSKUs, words: kindWords } = draftWords(items).result;
  const mentions: { code: string; words: Set<string>; sizes: string[] }[] = [];
  /** Mentions such as "the corner b36", where the words before the SKU may only tell its place. */
  const placed = new Set<Mention>();
  let isOpen = false;
  const plain = text.replace(LOWER, " ").replace(PULL_OUT, "spice");
  for (const token of plain.match(/\d+″|[a-z0-9][a-z0-9-]*/g) ?? []) {
    const isSize = token.endsWith("″");
    const hand = `${mentions.at(-1)?.code}${token.charAt(0)}`;
    // "VSD3621 left" means VSD3621L.
    if (/^(?:left|right|[lr])$/.test(token) && spokenSKUs.has(hand)) (mentions.at(-1) as { code: string }).code = hand;
    const code = isSize ? "" : codeIn(token, spokenSKUs);
    const words = isSize || code ? [] : LINKS.has(token) ? [token] : wordsOf(token);
    const telling = words.filter(word => kindWords.has(word));
    if (!isSize && !code && telling.length === 0) {
      isOpen &&= words.every(word => LINKS.has(word));
      continue;
    }
    const before = mentions.at(-1);
    // In "two of those spice pull-outs, the 9 inch ones", 9 inches is the size of the pull-outs.
    const isItsSize = isSize && before?.code === "" && before.sizes.length === 0;
    const last = (isOpen && !(code && before?.code)) || isItsSize ? before : null;
    const mention = last ?? { code: "", words: new Set<string>(), sizes: [] };
    if (!last) mentions.push(mention);
    isOpen = true;
    if (code && mention.words.size > 0) placed.add(mention);
    mention.code ||= code;
    if (isSize) mention.sizes.push(...chunks(token.slice(0, -1)));
    for (const word of telling) mention.words.add(word);
  }
  return mentions.map(mention => (placed.has(mention) ? mention : withoutWrongCode(mention, items)));
}

/** "B18 trash" names the trash cabinet B18GC, although there is a B18. */
function withoutWrongCode(mention: Mention, items: Items): Mention {
  const { code, sizes, words } = mention;
  const { kinds, spokenSKUs } = draftWords(items).result;
  const skus = spokenSKUs.get(code) ?? [];
  const isRight = (sku: string) => [...words].every(word => kinds.get(sku)?.all.has(word));
  if (skus.length === 0 || sizes.length > 0 || skus.some(isRight)) return mention;
  const named = { code: "", words, sizes: chunks(code.replace(/\D/g, "")) };
  return bestNamed(items)(named).size > 0 ? named : mention;
}

/** Whether some words name a kind of item. "Side" alone doesn't name a side panel. */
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

/** Whether the user's words mean this item. False if they fit another item better. */
export function isOf(sku: string, mention: Mention, items: Items): boolean {
  const { code } = mention;
  if (code === "") return bestNamed(items)(mention).has(sku);
  // "VSD3621" means both VSD3621L and VSD3621R, with drawers on the left or right.
  const spoken = spokenSKU(sku);
  // "The w15s" means all W15 cabinets, such as W1530.
  const isStart = /^\d/.test(spoken.slice(code.length)) && !draftWords(items).result.spokenSKUs.has(code);
  return code === spoken || (spoken.startsWith(code) && (isStart || /^[lr]$/.test(spoken.slice(code.length))));
}

const bestNamed = onceForEach((items: Items) =>
  onceForEach((mention: Mention): ReadonlySet<string> => {
    const { sizes, words } = mention;
    // Sizes must match in the order that the user said: "36 wide 30 high" isn't W3036.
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
      one.said.length > other.said.length && other.said.every(word => one.said.includes(word));
    const best = kinds.filter(kind => words.size === 0 || !kinds.some(other => isBetter(other, kind)));
    const skus = best.flatMap(each => each.skus);
    // "The thirties" means items 30 wide. Other items with a 30 count only if there are none.
    const isWide = (sku: string) => draftWords(items).result.kinds.get(sku)?.sizes.get(sku)?.[0] === sizes[0];
    const wide = words.size === 0 ? skus.filter(isWide) : [];
    return new Set(wide.length > 0 ? wide : skus);
  }),
);

const EACH = new Set(["each", "both", "all", "every", "apiece"]);

/** Finds the SKUs that a price is for, judged by the words said with the price. */
export function namedIn(words: readonly string[], skus: readonly string[], items: Items): readonly string[] {
  const mentions = mentionsIn(words.join(" ").replace(/(?<=\d) inch\b|(?<=\b(?:\d\d){1,2})s\b/g, "″"), items);
  if (mentions.length === 0) return skus.length === 1 ? skus : [];
  const named = skus.filter(sku => mentions.some(mention => isOf(sku, mention, items)));
  return named.length === 1 || mentions.some(({ code }) => code !== "") || words.some(word => EACH.has(word))
    ? named
    : [];
}
