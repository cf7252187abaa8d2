import { spokenNumbers } from "../said/spokenNumbers";
import { spokenSKU } from "./skuWords";

type Rewrite = readonly [found: RegExp, written: string];

const TYPED: readonly Rewrite[] = [
  // Dictation writes marks as words, and ends a sentence where somebody only thinks.
  [/ (?:comma|coma)\b/g, ","],
  [/ (?:period|full stop)\b/g, "."],
  [/(?<=\b(?:take off|remove|add|swap|change|except|and|the|to|for|with)) ?[.,](?= )/g, ""],
  // "I'll take the pantry and the filler off."
  [/\btake (?=(?:(?!\d+ )[^\s.;!?]+ ){1,8}(?:off|out|away)\b)/g, "remove "],
  // "The cabinet over the sink" is no sink.
  [
    / (?:above|over|under|next to|beside|near|behind) (?:the|an?|their|her|his|my|our) [a-z]+(?: (?:base|cabinet)s?)?/g,
    "",
  ],
  // "The customer wants" isn't about the customer.
  [/\b(?:the |my |our )?customer(?= (?:wants?|needs?|would|said|says|prefers|decided|doesn't)\b)/g, "she"],
  [/\b(?:don't|do not|dont) forget\b/g, "add"],
  [/(?<=\b(?!(?:and|then|please|to|you|just|also) )[\w″]+ )pull[- ]out/g, "pullout"],
  [/\bhalf (?:a )?dozen\b/g, "6"],
  // "Only the sink base stays."
  [/\b(?:only|just) (?=the (?:\S+ ){1,6}(?:stays?|remains?)\b)/g, "remove everything except "],
  [/[()[\]]/g, " "],
  [/(?<=\b\d{1,3})(?=(?:pcs?|pieces?|ea|ct)\b)/g, " "],
  // "6.25", "617.555.0134" and "1,250" are no two clauses, nor is "two and a half".
  [/(?<=\d)[.,](?=\d)/g, ""],
  [
    /\b(left|right|back|long|short|far|same|this|that|each|every|(?:on|along|against|by|to) the) walls?\b(?! cab)/g,
    "$1 side",
  ],
  [/ and an? (?:half|quarter)\b/g, ""],
  [/\b(everything|all|anything)((?: \S+){0,2}) but\b/g, "$1$2 except"],
  [/\b(?:(?:keep|leave) (?:only|just)|(?:only|just) (?:keep|leave)) (?=the\b)/g, "remove everything except "],
  [/\n/g, " ; "],
  // "Scribe: off."
  [/(?<=(?:^|[.,;!?]) ?(?:[\w-]+ ){0,3}[\w-]+):(?= )/g, ""],
  // A number word with a comma would be none.
  [/[,;:!?.]/g, " $&"],
];

const KIND = "base|wall|upper|lower|drawer|sink|corner|pantry|vanity|filler|panel|door|shelf|cabinet|susan|tray";
const SIZED: readonly Rewrite[] = [
  // "A 3-drawer base", but not "3 drawer bases".
  [/\b[2-5][- ]drawer(?= (?:base|vanity|cabinet|\d\d)\b)/g, "drawer"],
  [/\b(?:[12]|single|double)[- ]door (?=[a-z])/g, ""],
  [/\b(that|this|last|first|other|each|every|inch) 1\b/g, "$1 one"],
  [/(?<!(?:^| )\d+″? ?)\bx ?(?=\d)|(?<=\b\d{1,3}) ?x\b(?! ?\d)/g, ""],
  // Sizes: "36 inch", "the 30s", "30 x 36", "sink base 36", "the 36 vanity", "a 36".
  [/\b(\d+)[- ]?(?:inch(?:es)?\b|["″]|(?=(?:wide|tall|high|deep)\b))/g, "$1″ "],
  [/\b(\d\d)s\b/g, "$1″s"],
  [/\b(\d+)″? ?(?:x|by) ?(\d+)\b″?(?: ?(?:x|by) ?(\d+)\b″?)?/g, "$1$2$3″"],
  [new RegExp(String.raw`(?<=\b(?:${KIND})s? )\d\d\b(?!″)`, "g"), "$&″"],
  [new RegExp(String.raw`\b\d\d(?= (?:(?:${KIND}) )*(?:${KIND})\b(?! (?:${KIND})s))`, "g"), "$&″"],
  [/(?<=\ban? )\d\d\b(?!″| (?:percent|dollars|bucks))/g, "$&″"],
];
/** The longest codes are said in four pieces: "w 36 24 24". */
const MOST_PIECES = 4;

/**
 * A reading in which each number says what it is, in lower case: counts are in digits, sizes have an inch mark, and
 * those of a SKU belong to its word: "two b thirty and a 36 vanity" is "2 b30 and a 36″ vanity".
 */
export function lineText(reading: string, spokenSKUs: ReadonlySet<string>): string {
  const spoken = spokenNumbers(rewritten(reading.toLowerCase(), TYPED));
  return rewritten(withWholeSKUs(spoken.split(" "), spokenSKUs), SIZED);
}

function withWholeSKUs(words: readonly string[], spokenSKUs: ReadonlySet<string>): string {
  const written: string[] = [];
  for (let place = 0; place < words.length; ) {
    let length = MOST_PIECES;
    while (length > 1 && !isSKU(words.slice(place, place + length).join(""), spokenSKUs)) length -= 1;
    written.push(words.slice(place, place + length).join(""));
    place += length;
  }
  return written.join(" ");
}

function isSKU(text: string, spokenSKUs: ReadonlySet<string>): boolean {
  return /^[a-z][a-z-]*\d[\d-]*s?$/.test(text) && spokenSKUs.has(spokenSKU(text.replace(/s$/, "")));
}

function rewritten(text: string, rewrites: readonly Rewrite[]): string {
  return rewrites.reduce((rest, [found, written]) => rest.replace(found, written), text);
}
