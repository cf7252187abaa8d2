import { onceForText } from "../values/once";
import { spokenNumbers } from "../values/spokenNumbers";
import { wholeCount } from "./countWords";
import { everywhere, pattern } from "./patterns";

const SMALL = /one|two|three|four|five|six|seven|eight/;
const LARGE = /nine|ten|eleven|twelve|\w{3,5}teen|(?:twen|thir|for|fif|six|seven|eigh|nine)t(?:y|ies)|hundred|dozen/;
const NUMBER = pattern`(?:${LARGE}|${SMALL})s?\b`;
const RUN = everywhere`\b(?:half (?=dozen))?${NUMBER}(?:[ -]${NUMBER}){0,9}`;
/** Spanish words that builders often use in English text. Omits "once" (11), because it is also an English word. */
const SPANISH: ReadonlyMap<string, string> = new Map([
  ...(["un", "una", "uno"] as const).map(word => [word, "one"] as const),
  ["dos", "two"],
  ["tres", "three"],
  ["cuatro", "four"],
  ["cinco", "five"],
  ["seis", "six"],
  ["siete", "seven"],
  ["ocho", "eight"],
  ["nueve", "nine"],
  ["diez", "ten"],
  ["piezas", "pieces"],
]);
const PAIRS = everywhere`\b(\d\d?|${SMALL}) (?:pairs?|prs?)\b`;
const UNIT = /^[ -]?(?:["']|inch|ft|feet|foot|wide|high|tall|deep)/;
const LONGEST_UNIT = 8;

/** Converts sizes in words to digits, as in dictated lists: "two base twenty fours" becomes "two base 24". */
export const sizesInDigits = onceForText((text: string): string =>
  text
    .replace(/[a-z]+/g, word => SPANISH.get(word) ?? word)
    .replace(PAIRS, (_, count: string) => `qty ${2 * (wholeCount(count) ?? 1)}`)
    .replace(/\bpr\b(?! ?\$?\d\d)\.?/g, "pair")
    .replace(/\b(?:an?|one|1) (?=(?:pair|couple|dozen|hundred)\b)/g, "")
    .replace(RUN, (words: string, place: number, whole: string) => {
      const end = place + words.length;
      return LARGE.test(words) || UNIT.test(whole.slice(end, end + LONGEST_UNIT)) ? inDigits(words) : words;
    })
    .replace(/(?<=\d) and a half\b/g, " 1/2"),
);

/** Converts number words to digits. "Two dozen" becomes "qty 24", because dozens are always quantities. */
function inDigits(words: string): string {
  const digits = words.startsWith("half") ? "6" : spokenNumbers(words.replace(/ies\b/g, "y").replace(/s\b/g, ""));
  return words.includes("dozen") ? `qty ${digits}` : digits;
}
