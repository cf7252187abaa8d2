import { normalize, splitWhitespace } from "../values/text";

/** Letters without a mark that folding could take off, as those type them who don't have the key. */
const TYPED_AS: ReadonlyMap<string, string> = new Map([
  ["đ", "d"],
  ["ð", "d"],
  ["ł", "l"],
  ["ø", "o"],
  ["æ", "ae"],
  ["œ", "oe"],
  ["þ", "th"],
  ["ı", "i"],
  ["ħ", "h"],
  ["ŧ", "t"],
  ["ŋ", "n"],
  ["ə", "a"],
  // Apostrophes that count as letters: Kapiʻolani.
  ["ʻ", ""],
  ["ʼ", ""],
]);
const TYPED_OTHERWISE = new RegExp(`[${[...TYPED_AS.keys()].join("")}]`, "g");

/** What some people write in full, and others don't. */
const IN_FULL: ReadonlyMap<string, string> = new Map([
  ["ä", "ae"],
  ["ö", "oe"],
  ["ü", "ue"],
  ["ø", "oe"],
  ["å", "aa"],
  ["&", " and "],
  ["st", "saint"],
]);
const SHORT = /[äöüøå&]|(?<!\p{L})st(?!\p{L})/gu;
const MAY_BE_SHORT = /[^\0-%'-\x7f]|\b[Ss][Tt]\b/;

/** A text as it is searched: "Łukasz O'Neil" and "lukasz oneil" both give "lukaszoneil". */
export function searchKey(text: string): string {
  return asTyped(normalize(text));
}

/** Takes normalized texts, and a whole line of them as fast as one. */
export function asTyped(normalized: string): string {
  return normalized.replace(TYPED_OTHERWISE, letter => TYPED_AS.get(letter) ?? letter);
}

/** "mueller and sons" for "Müller & Sons". Null for a text that has nothing to write in full. */
export function inFull(text: string): string | null {
  if (!MAY_BE_SHORT.test(text)) return null;
  const written = text.normalize("NFC").toLowerCase();
  const whole = written.replace(SHORT, short => IN_FULL.get(short) ?? short);
  return whole === written ? null : whole;
}

/** The ways in which a search may be meant. */
export function spellings(query: string): readonly string[] {
  const whole = inFull(query);
  return whole === null ? [query] : [query, whole];
}

/** Leaves out what is empty or comes again. */
export function searchKeys(texts: readonly string[]): readonly string[] {
  return [...new Set(texts.map(searchKey))].filter(key => key !== "");
}

/** The words of a search, in each way in which they may have been meant: "Lee,Ann" is two words, and "Co-op" is one or two. */
export function searchedWords(query: string): readonly (readonly string[])[] {
  const ways = spellings(query).map(text => searchKeys(splitWhitespace(text)));
  const apart = searchKeys(splitWhitespace(query.replace(/(?<=\p{L})[-‐-―/,;]+(?=\p{L})/gu, " ")));
  return apart.length > (ways[0]?.length ?? 0) ? [...ways, apart] : ways;
}
