import type { InventoryItem } from "../../catalog/inventoryItem";
import { onceForEach } from "../../values/once";
import { clausesOf, NEGATION } from "../said/clauses";
import { phrases, wordSet } from "../said/phrases";
import { spokenNumbers } from "../said/spokenNumbers";
import { draftWords, hasSKU, plainWords, skuForms, spokenSKU } from "./skuWords";

type Items = readonly InventoryItem[];

/** What a text may name items with. */
interface Names {
  readonly forms: ReadonlySet<string>;
  readonly words: readonly string[];
}

/** One clause, as far as it may be about lines. */
export interface LineRequest extends Names {
  readonly text: string;
  /** The clause with its verb: for "and the b36" it is "remove the b30". */
  readonly opening: string;
  /** The clause before it. */
  readonly before: LineRequest | null;
  /** What it leaves alone: "everything except the b30". */
  readonly spared: Names | null;
  /** How many it speaks of. */
  readonly counts: readonly number[];
  /** The same without what comes in their place: "two b30s for one b36". */
  readonly taken: readonly number[];
}

/** What an item is. Beside another such word, one means something else: "sink base" is no "base". */
const KINDS = wordSet("base, wall, drawer, sink, corner, pantry, vanity, filler, panel, door, shelf, cabinet");
const GOES_ON: ReadonlySet<string> = new Set(["and", "plus", ","]);
const EXCEPT = phrases("except( for)?", "besides|apart from|aside from|other than");

/** "Drop the uppers to two" puts nothing in their place. */
const IN_ITS_PLACE =
  /\b(?:for|with|into|do|add|put|use|get|give|to (?=\S+ \S)(?!\S+ (?:pieces|pcs|sticks|units|of)\b))\b/;
const COUNT =
  /(?<![\w.$-])\d{1,3}(?![\w.%"″'-]| (?:inch|inches|ft|feet|foot|x|by|wide|tall|high|deep|percent|dollars|bucks|each|apiece)\b)/g;

const PLAINER: readonly (readonly [found: RegExp, written: string])[] = [
  // "I'll take the pantry and the filler off."
  [/\btake (?=(?:(?!\d+ )[^\s.;!?]+ ){1,8}(?:off|out|away)\b)/g, "remove "],
  // "6.25", "617.555.0134" and "1,250" are no two clauses, nor is "two and a half".
  [/(?<=\d)[.,](?=\d)/g, ""],
  [/\b(left|right|back|long|short|far|same|this|that|each|every) walls?\b(?! cab)/g, "$1 side"],
  [/ and an? (?:half|quarter)\b/g, ""],
  [/\b(everything|all|anything)((?: \S+){0,2}) but\b/g, "$1$2 except"],
  [/\b(?:(?:keep|leave) (?:only|just)|(?:only|just) (?:keep|leave)) (?=the\b)/g, "remove everything except "],
];

/** The clauses of all readings, each with what it goes on from. `verbs` are those that open a request of their own. */
export function lineRequests(verbs: readonly RegExp[]): (heard: readonly string[]) => readonly LineRequest[] {
  return onceForEach((heard: readonly string[]) => heard.flatMap(reading => requestsOf(reading, verbs)));
}

function requestsOf(reading: string, verbs: readonly RegExp[]): readonly LineRequest[] {
  const requests: LineRequest[] = [];
  for (const clause of clausesOf(plainText(reading), NEGATION)) {
    const [text = "", ...spared] = clause.text.split(EXCEPT).map(part => part.trim());
    const before = requests.at(-1) ?? null;
    const goesOn = before !== null && GOES_ON.has(clause.joiner) && !verbs.some(verb => verb.test(text));
    if (goesOn && before.spared) {
      const more = namesIn(text);
      const both = {
        forms: new Set([...before.spared.forms, ...more.forms]),
        words: [...before.spared.words, ...more.words],
      };
      requests[requests.length - 1] = { ...before, spared: both };
    } else {
      const opening = goesOn ? before.opening : text;
      const [taken = ""] = text.split(IN_ITS_PLACE);
      requests.push({
        ...{ ...namesIn(text), text, opening, before, spared: spared.length > 0 ? namesIn(spared.join(" ")) : null },
        ...{ counts: countsIn(text), taken: countsIn(taken) },
      });
    }
  }
  return requests;
}

/** Not sizes and prices. */
function countsIn(text: string): readonly number[] {
  const counted = text.replace(/\b(?:couple|pair)\b/g, "2").replace(/\bsingle\b/g, "1");
  return (counted.match(COUNT) ?? []).map(Number);
}

/** With its numbers in digits, and without what would fall apart between two clauses. */
function plainText(reading: string): string {
  const plain = PLAINER.reduce((text, [found, written]) => text.replace(found, written), reading.toLowerCase());
  return spokenNumbers(plain.replaceAll("\n", " ; ")).replace(
    /\b(that|this|last|first|other|each|every) 1\b/g,
    "$1 one",
  );
}

export function namesIn(text: string): Names {
  return { forms: skuForms(text), words: plainWords(text) };
}

/** By its SKU, or by a word that tells the item from most others. */
export function isNamed(sku: string, { forms, words }: Names, items: Items): boolean {
  const { names, spokenSKUs, commonWords } = draftWords(items).result;
  if (hasSKU(forms, spokenSKU(sku), spokenSKUs)) return true;
  const own = new Set(plainWords(names.get(sku) ?? ""));
  // The lazy Susan is what goes in a corner.
  if (own.has("susan")) own.add("corner");
  const isOther = (word = "") => KINDS.has(word) && !own.has(word);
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
