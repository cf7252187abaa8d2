/** Uses "|" instead of a character class, which takes twice as long to compile when the app starts, and to match. */
const IN_WORD = String.raw`(?:\p{L}|\p{M}|\p{N}|_)`;

/**
 * Finds any of some phrases, as whole words. A phrase is a pattern in which
 * - a space stands for any white space
 * - "[sales] tax" may lack the word in brackets
 * - "no …3 tax" may have up to three words more in between
 * - "tax*" is any word that begins so
 * - an apostrophe may be curly, or missing, and "don't" may be "do not".
 */
export function phrases(...written: readonly string[]): RegExp {
  return new RegExp(`(?<!${IN_WORD})(?:${written.map(sourceOf).join("|")})(?!${IN_WORD})`, "u");
}

function sourceOf(phrase: string): string {
  return phrase
    .replace(/\((?!\?)/g, "(?:")
    .replace(/\[(.+?)\] /g, "(?:(?:$1) )?")
    .replaceAll("*", `${IN_WORD}*`)
    .replaceAll("n't", "(?:n't| not)")
    .replaceAll("'", "['’]?")
    .replace(/…(\d) /g, String.raw`(?:\S+ ){0,$1}`)
    .replaceAll(" ", String.raw`\s+`);
}

export type Words = readonly string[];

export function wordSet(list: string): ReadonlySet<string> {
  return new Set(list.split(/,\s+/));
}
