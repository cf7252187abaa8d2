import { onceForText } from "../values/once";
import { usualWords } from "./usualWords";

/** Space between two sentences: "2 B30 x 2. Also 1 SB36." Excludes "Kitchen no. 2" and the row number in "1. B30". */
export const SENTENCE_END = /(?<=[\w)"][.!?])(?<!\b(?:no|nr|ref|art|apt|approx|qty|cab|in|ft)\.|^\W*\d\d?\.) (?=\w)/i;

const LONGEST_SEARCHED = 1_000;

/** Words that don't help to find an item, because they fit too many. */
const STOP_WORDS: ReadonlySet<string> = new Set(
  `cabinet unit the a an of for with and in inch inches wide tall high deep width height depth w h d x by qty pc pcs piece ea
  each rta assembled unassembled please need want kitchen white shaker ft feet foot door box tower
  island pair one`
    .split(/\s+/)
    .flatMap(word => [word, singular(word)]),
);

/** Words and numbers of a lower-case text, in the singular and as the catalog spells them. */
export function wordsOf(text: string): readonly string[] {
  return (text.match(/[a-z0-9]+(?:\.\d+)?/g) ?? []).flatMap(usual);
}

const usual = onceForText((word: string): readonly string[] =>
  hasDigit(word) ? [singular(word)] : usualWords(singular(word)),
);

/** True if a word can distinguish one item from another. */
export function isTelling(word: string): boolean {
  return !STOP_WORDS.has(word) && !hasDigit(word);
}

export function hasDigit(word: string): boolean {
  return /\d/.test(word);
}

function singular(word: string): string {
  if (word === "shelves") return "shelf";
  if (/..ies$/.test(word)) return `${word.slice(0, -3)}y`;
  if (/(?:ss|x|ch)es$/.test(word)) return word.slice(0, -2);
  return word.length > 3 && word.endsWith("s") && !word.endsWith("ss") ? word.slice(0, -1) : word;
}

/** Sentence of a text in which a part of it begins. Empty for a long text, because the search would be slow. */
export function sentenceOf(text: string, part: string): string {
  const [start = ""] = part.split(SENTENCE_END);
  const sentences = text.length > LONGEST_SEARCHED ? [] : text.split(SENTENCE_END);
  return sentences.find(sentence => sentence.includes(start)) ?? "";
}
