import type { InventoryItem } from "../../catalog/inventoryItem";
import { onceForEach } from "../../values/once";
import { clausesOf, NEGATION } from "../words/clauses";
import { phrases, wordSet } from "../words/phrases";
import { lineText } from "./lineText";
import { draftWords, hasSKU, plainWords, skuForms, spokenSKU } from "./skuWords";

type Items = readonly InventoryItem[];

/** What a text may name items with. */
export interface Names {
  readonly forms: ReadonlySet<string>;
  readonly words: readonly string[];
  /** "36" in "a 36 inch vanity". */
  readonly sizes: readonly string[];
}

/** One clause, as far as it may be about lines. */
export interface LineRequest extends Names {
  readonly text: string;
  /** The clause with its verb: for "and the b36" it is "remove the b30". */
  readonly opening: string;
  /** What joins it to the clause before it: "and". */
  readonly joiner: string;
  /** The clause before it. */
  readonly before: LineRequest | null;
  /** What it leaves alone: "everything except the b30". */
  readonly spared: string;
  /** How many it speaks of, without what comes in their place: "two b30s for one b36". */
  readonly taken: readonly number[];
}

/** What an item is. Beside another such word, one means something else: "sink base" is no "base". */
const KINDS = wordSet("base, wall, drawer, sink, corner, pantry, vanity, filler, panel, door, shelf, cabinet");
const GOES_ON: ReadonlySet<string> = new Set(["and", "plus", ","]);
const EXCEPT = phrases(
  "e?xcept( for)?|with the exception of|save for|excluding",
  "besides|apart from|aside from|other than",
);

/** "Drop the uppers to two" puts nothing in their place. */
const IN_ITS_PLACE =
  /\b(?:for|with|into|do|add|put|use|get(?! rid)|give|(?<!(?:like|want|wants|need|needs|has|have) )to (?=\S+ \S)(?!\S+ (?:pieces|pcs|sticks|units|of)\b))\b/;
/** A size before one of them stands for its cabinet. */
const AFTER_SIZE = ["a", "an", "to", "into", "for", "with", "should", "needs", "has"];
/** What follows is what the line becomes: "the pantry should be 42 high". */
const BECOMES = /\b(?:make|to|into|for|with|be|been|becomes?|instead)\b/;
const COUNT = /(?<![\w.$-])\d{1,3}(?![\w.%″'-]| (?:ft|feet|foot|percent|dollars|bucks|each|apiece)\b)/g;

/** The clauses of all readings, each with what it goes on from. `verbs` are those that open a request of their own. */
export function lineRequests(
  verbs: readonly RegExp[],
): (heard: readonly string[], items: Items) => readonly LineRequest[] {
  const requestsIn = onceForEach((items: Items) =>
    onceForEach((heard: readonly string[]) => heard.flatMap(reading => requestsOf(reading, verbs, items))),
  );
  return (heard, items) => requestsIn(items)(heard);
}

function requestsOf(reading: string, verbs: readonly RegExp[], items: Items): readonly LineRequest[] {
  const requests: LineRequest[] = [];
  for (const clause of clausesOf(lineText(reading, draftWords(items).result.spokenSKUs), NEGATION)) {
    const [text = "", ...spared] = clause.text.split(EXCEPT).map(part => part.trim());
    const before = requests.at(-1) ?? null;
    const goesOn =
      before !== null && before.text !== "no" && GOES_ON.has(clause.joiner) && !verbs.some(verb => verb.test(text));
    if (goesOn && before.spared !== "") {
      requests[requests.length - 1] = { ...before, spared: `${before.spared} ${text}` };
    } else {
      const opening = goesOn ? before.opening : text;
      const [taken = ""] = text.split(IN_ITS_PLACE);
      requests.push({
        ...{ ...namesIn(text), sizes: oldSizesIn(text), text, opening, before, joiner: clause.joiner },
        ...{ spared: spared.join(" "), taken: countsIn(taken) },
      });
    }
  }
  return requests;
}

/** Not sizes and prices. */
function countsIn(text: string): readonly number[] {
  const counted = text
    .replace(/\b(?:couple|pair)\b/g, "2")
    .replace(/\b(?:single|an?(?! mistake)|second|third|fourth|extra)\b/g, "1");
  const isHalf = /\b(?:half|halve)\b/.test(text);
  return [...(isHalf ? [0.5] : []), ...(counted.match(COUNT) ?? []).map(Number)];
}

export function namesIn(text: string): Names {
  return { forms: skuForms(text), words: plainWords(text), sizes: sizesIn(text) };
}

/** Without those of what comes in its place. */
function oldSizesIn(text: string): readonly string[] {
  const old = /\b(?:(?:instead of|rather than) (?:the )?|make the )(\d\d)\b/.exec(text)?.[1];
  return old ? [old] : sizesIn(text.split(BECOMES)[0]);
}

function sizesIn(text = ""): readonly string[] {
  return text.match(/\d+(?=″)/g) ?? [];
}

/** By its SKU, or by a word that tells the item from most others. */
export function isNamed(sku: string, named: Names, items: Items): boolean {
  const { forms, sizes, words } = named;
  const { names, spokenSKUs, words: itemWords, commonWords } = draftWords(items).result;
  const spoken = spokenSKU(sku);
  if (hasSKU(forms, spoken, spokenSKUs)) return true;
  const ownSizes = sizes.filter(size => spoken.includes(size));
  // "The 30s", "make the 36 a sink base".
  if (ownSizes.some(size => forms.has(`${size}s`) || AFTER_SIZE.some(next => forms.has(`the${size}${next}`))))
    return true;
  // "The 30 inch ones", while "the 36 inch base" is no B30.
  if (sizes.length > 0 && (ownSizes.length === 0 || !namesItem(named, items))) return ownSizes.length > 0;
  const own = new Set(plainWords(names.get(sku) ?? ""));
  // The lazy Susan is what goes in a corner.
  if (own.has("susan")) own.add("corner");
  // "The wall end panel" is no wall cabinet, "the microwave base" no plain one.
  const isOther = (word = "") =>
    !own.has(word) && (KINDS.has(word) || (itemWords.has(word) && !commonWords.has(word) && !/^\d/.test(word)));
  return words.some(
    (word, place) =>
      own.has(word) &&
      !/^\d/.test(word) &&
      !commonWords.has(word) &&
      !isOther(words[place - 1]) &&
      !isOther(words[place + 1]),
  );
}

/** Whether it names any item. */
export function namesItem({ forms, words }: Names, items: Items): boolean {
  const { words: itemWords, commonWords, spokenSKUs } = draftWords(items).result;
  return (
    words.some(word => itemWords.has(word) && !commonWords.has(word) && !/^\d/.test(word)) ||
    [...forms].some(form => /\D/.test(form) && hasSKU(spokenSKUs, form.replace(/s$/, "")))
  );
}

export function namesOther(sku: string, { forms }: Names, items: Items): boolean {
  const { spokenSKUs } = draftWords(items).result;
  const own = spokenSKU(sku);
  return [...forms].some(form => form !== own && form !== `${own}s` && hasSKU(spokenSKUs, form.replace(/s$/, "")));
}
