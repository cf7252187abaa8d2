import { normalize, splitWhitespace } from "../values/text";

/** Special letters, with the plain letters that people type instead. Removing accents doesn't change these letters. */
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
  // Apostrophes that Unicode counts as letters, as in Kapiʻolani.
  ["ʻ", ""],
  ["ʼ", ""],
]);
const TYPED_OTHERWISE = new RegExp(`[${[...TYPED_AS.keys()].join("")}]`, "g");

/** Letters and abbreviations with the longer spelling that some people use, such as "ae" for "ä" or "saint" for "st". */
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

/** Reduces a text to what is searched: "Łukasz O'Neil" and "lukasz oneil" both give "lukaszoneil". */
export function searchKey(text: string): string {
  return asTyped(normalize(text));
}

/** Replaces letters such as "ł" by "l". The text must already be normalized. */
export function asTyped(normalized: string): string {
  return normalized.replace(TYPED_OTHERWISE, letter => TYPED_AS.get(letter) ?? letter);
}

/** Writes short forms in full: "Müller & Sons" becomes "mueller and sons". Null if the text has none. */
export function inFull(text: string): string | null {
  if (!MAY_BE_SHORT.test(text)) return null;
  const written = text.normalize("NFC").toLowerCase();
  const whole = written.replace(SHORT, short => IN_FULL.get(short) ?? short);
  return whole === written ? null : whole;
}

/** Returns the query as typed. If it has short forms such as "&", also returns it with these written in full. */
export function spellings(query: string): readonly string[] {
  const whole = inFull(query);
  return whole === null ? [query] : [query, whole];
}

/** Converts texts to lower-case search keys without spaces, accents and punctuation: "O'Neil" becomes "oneil". */
export function searchKeys(texts: readonly string[]): readonly string[] {
  return [...new Set(texts.map(searchKey))].filter(key => key !== "");
}

/** Returns every way to split the query into words. For example, "Co-op" can be one word or two. */
export function searchedWords(query: string): readonly (readonly string[])[] {
  const ways = spellings(query).map(text => searchKeys(splitWhitespace(text)));
  const apart = searchKeys(splitWhitespace(query.replace(/(?<=\p{L})[-‐-―/,;]+(?=\p{L})/gu, " ")));
  return apart.length > (ways[0]?.length ?? 0) ? [...ways, apart] : ways;
}
