/** Pattern to find in the user's text, and the simpler text that replaces it. */
export type Rewrite = readonly [found: RegExp, written: string];

/** Builds a regular expression that finds all matches, in upper or lower case. Backslashes needn't be doubled. */
export function every(pattern: TemplateStringsArray, ...parts: readonly string[]): RegExp {
  return new RegExp(String.raw(pattern, ...parts), "gi");
}

/** Applies rewrites in order, each to the result of the previous rewrite. */
export function rewritten(text: string, rewrites: readonly Rewrite[]): string {
  return rewrites.reduce((rest, [found, written]) => rest.replace(found, written), text);
}
