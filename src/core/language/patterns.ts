/** Composes a pattern of named pieces, each of which stands as one group: pattern`^${COUNT} ?${UNIT}?$`. */
export function pattern(texts: TemplateStringsArray, ...pieces: readonly RegExp[]): RegExp {
  return new RegExp(String.raw(texts, ...pieces.map(({ source }) => `(?:${source})`)));
}

/** As `pattern`, to find or replace every occurrence. */
export function everywhere(texts: TemplateStringsArray, ...pieces: readonly RegExp[]): RegExp {
  return new RegExp(pattern(texts, ...pieces), "g");
}

/** With single spaces and none at the ends. A pattern for such a text needs no run of spaces, which could be slow. */
export function singleSpaced(text: string): string {
  return text.replace(/\s{2,}|[^\S ]/g, " ").trim();
}
