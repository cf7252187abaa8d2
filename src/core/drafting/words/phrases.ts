/** Alternatives, since a class of the same signs takes twice as long to make, at each start of the app, and to match. */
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

/** One after the other, as they were said. */
export type Words = readonly string[];

/** The words of a list that is written with commas. */
export function wordSet(list: string): ReadonlySet<string> {
  return new Set(list.split(/,\s+/));
}
