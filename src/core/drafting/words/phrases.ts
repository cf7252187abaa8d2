/** Matches one character of a word. Uses "|" because a character class takes twice as long to compile and to match. */
const IN_WORD = String.raw`(?:\p{L}|\p{M}|\p{N}|_)`;

/**
 * Builds a regular expression that finds any of the phrases. "[x]" is optional, "…3" skips up to three words, and "x*"
 * allows any ending.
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
