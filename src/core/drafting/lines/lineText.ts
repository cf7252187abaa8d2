import { spokenNumbers } from "../../values/spokenNumbers";
import { every, type Rewrite, rewritten } from "../words/rewrites";
import { type DraftWords, spokenSKU } from "./skuWords";

const KIND = "base|wall|upper|lower|drawer|sink|corner|pantry|vanity|filler|panel|door|shelf|cabinet|susan|tray";
const TYPED: readonly Rewrite[] = [
  // "The pantry and the fillers can go."
  [
    /\b(the [^\s,]+(?: (?!stay)[^\s,]+)? and [^\s,]+(?: [^\s,]+){0,2}?) (?:(?:can|should|must|need to|have to|are|come|both) ){0,2}(?:go|off|out|gone)(?=[.,;!?]|$)/g,
    "remove $1",
  ],
  // "The pantries and everything else stay."
  [
    /\b((?:the|both|those) \S+(?: \S+)? and \S+(?: \S+){0,2}?) (?:(?:can|should|both|all|are|to) ){0,2}(?:stay|staying|remain|fine|good)(?=[.,;!?]|$)/g,
    "keep $1",
  ],
  // Of its words only "trash" tells it from others, and a pull-out is no verb.
  [/\b(trash|garbage|waste) can\b/g, "$1"],
  [/\b(everything|all|anything)((?: (?!stay|is\b|are\b|looks?\b)\S+){0,2}) but\b/g, "$1$2 except"],
  // "Everything but the b30 comes off."
  [
    /\beverything except ((?:\S+ ){1,4}?)(?:(?:can|comes?|is|are) )?(?:off|out|go|goes|away)(?= ?(?:[.,;!?]|$))/g,
    "remove everything except $1",
  ],
  [/\b(?:(?:keep|leave) (?:only|just)|(?:only|just) (?:keep|leave)) (?=the\b)/g, "remove everything except "],
  // "He only wants the bases now", "just the sink base".
  [
    every`(?<=(?:^|[.,;!?]) ?)(?:(?:i|we|he|she|they)(?:['’](?:s|re|m))? )?(?:(?:wants?|needs?) (?:just|only)|(?:just|only)(?: (?:wants?|needs?|doing|getting))?) (the (?!(?:one|kitchen|bath|bathroom|island)\b)[^\s,.;!?]+(?: (?:${KIND})s?)*)(?: (?:now|please))*(?=[.;!?]|$)`,
    "$1 ; remove everything except $1",
  ],
];

const VERBS = "add|remove|delete|take|drop|lose|ditch|swap|switch|change|replace|make|put|give|keep|leave|send";
/** Nobody wants so many of one cabinet. */
const SIZE = "(?:1[58]|2[147]|3[0369]|4[28])";
/** After a number that is no size. */
const NO_SIZE = String.raw`percent|dollars|bucks|cents|foot|feet|ft|off|of|more|less|each|total|pieces|[a-z]+\d\S*`;
const SIZED: readonly Rewrite[] = [
  [/\b(\d\d)s\b/g, "$1″s"],
  // "A plain 18" is a base.
  [
    /\b(?:plain|regular|normal|ordinary) (\d\d)″?(?=s?(?:[ .,;!?]|$)(?! ?\S*(?:wall|base|drawer|sink|vanity|filler)))|\b(\d\d)″? (?:plain|regular|normal|ordinary) (?:1|one)\b/g,
    "base $1$2″",
  ],
  // "The 36 vanity", "two 24 drawer bases", "a 9", but not "18 b30s" and "24 panels".
  [
    every`(?<![\w.$″-]|\b(?:on|by|until|before|after|pays?|paid|costs?)(?: the)? )(?:(?<=\b(?:an?|the|another|more|second|third|fourth|${KIND}) )(?:9|\d\d)|${SIZE})\b(?![\w.%″'-]| (?:${NO_SIZE})\b|(?<!\b\d{1,2} \d\d) (?:(?:${KIND}) )*(?:${KIND})s)`,
    "$&″",
  ],
  [/(?<!\d″ ?) ?, (?:(?:the|a|an) )?(?=\d+″ *(?:(?:wide|high|tall|one) *)*(?:[.,;!?]|$))/g, " "],
  // Dictation has no comma: "remove the b30 add two b36".
  [
    every` (?<=(?:\b[a-z]*\d+|″|\b(?:${KIND}|off|out|on|it|them))s? )(?=(?:${VERBS}) (?!off\b|out\b|please\b)\S)`,
    " ; ",
  ],
  // "Take off the w3024 the w1530s are staying."
  [
    every` (?<=(?:\b[a-z]*\d+|″|\b(?:${KIND}|go|gone|it|them|please)|(?<!take |taking |leave )(?:off|out))s? )(?=everything else |(?:the|those|both|all) (?:\S+ ){1,3}(?:is|are|stays?|remains?)\b)`,
    " ; ",
  ],
];
/** The longest codes are said in four pieces: "w 36 24 24". */
const MOST_PIECES = 4;

/**
 * A reading in which each number says what it is, in lower case: counts are in digits, sizes have an inch mark, and
 * those of a SKU belong to its word: "two b thirty and a 36 vanity" is "2 b30 and a 36″ vanity".
 */
export function lineText(reading: string, spokenSKUs: DraftWords["spokenSKUs"]): string {
  const spoken = spokenNumbers(rewritten(reading.toLowerCase(), TYPED));
  return rewritten(withWholeSKUs(spoken.split(" "), spokenSKUs), SIZED);
}

function withWholeSKUs(words: readonly string[], spokenSKUs: DraftWords["spokenSKUs"]): string {
  const written: string[] = [];
  for (let place = 0; place < words.length; ) {
    let length = MOST_PIECES;
    while (length > 1 && !isSKU(words.slice(place, place + length).join(""), spokenSKUs)) length -= 1;
    written.push(words.slice(place, place + length).join(""));
    place += length;
  }
  return written.join(" ");
}

function isSKU(text: string, spokenSKUs: DraftWords["spokenSKUs"]): boolean {
  return /^[a-z][a-z-]*\d[\d-]*s?$/.test(text) && spokenSKUs.has(spokenSKU(text.replace(/s$/, "")));
}
