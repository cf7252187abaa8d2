/** What people say or type, and how it is written for the rules that follow. */
export type Rewrite = readonly [found: RegExp, written: string];

/** Finds each place of a pattern, which is written as it is in a literal. */
export function every(pattern: TemplateStringsArray, ...parts: readonly string[]): RegExp {
  return new RegExp(String.raw(pattern, ...parts), "gi");
}

/** One rewrite after the other: each finds what those before it have written. */
export function rewritten(text: string, rewrites: readonly Rewrite[]): string {
  return rewrites.reduce((rest, [found, written]) => rest.replace(found, written), text);
}
