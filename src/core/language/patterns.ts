/** Combines regular expressions into a larger one: pattern`^${COUNT} ?${UNIT}?$`. Each becomes a group. */
export function pattern(texts: TemplateStringsArray, ...pieces: readonly RegExp[]): RegExp {
  return new RegExp(String.raw(texts, ...pieces.map(({ source }) => `(?:${source})`)));
}

/** Like `pattern`, but finds or replaces every match instead of the first. */
export function everywhere(texts: TemplateStringsArray, ...pieces: readonly RegExp[]): RegExp {
  return new RegExp(pattern(texts, ...pieces), "g");
}

/** Replaces all whitespace by single spaces, because patterns that allow several spaces can be slow. */
export function singleSpaced(text: string): string {
  return text.replace(/\s{2,}|[^\S ]/g, " ").trim();
}
