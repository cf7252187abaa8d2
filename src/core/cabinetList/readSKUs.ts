import { ALIASES } from "./aliases";
import { exactHit, fromHit, readAsNote } from "./exactHit";
import type { ListContext, ListReading } from "./listReading";
import { notFound } from "./notFound";
import { readCode } from "./readCode";
import { COUNT_TOKEN, SKU_TOKEN, tokensOf, windowsAt } from "./tokens";
import { wordsOf } from "./words";

/** A reading, and how many tokens it used. */
interface Found {
  readonly reading: ListReading;
  readonly length: number;
}

type ReadCode = (token: string) => ListReading | null;

/** Stands in the place of a token that a reading has used. It is part of no window and of no code. */
const TAKEN = "#";

/** Every SKU and code in a part's working text. Empty where it has none that the catalog knows. */
export function readSKUs(text: string, context: ListContext): readonly ListReading[] {
  const tokens = [...tokensOf(text)];
  const read = codeReader(wordsOf(text), context);
  const exact = takeEach(tokens, place => exactWindowAt(tokens, place, context));
  const codes = takeEach(tokens, place => codeAt(tokens, place, read));
  const readings = withoutRepeats([...exact, ...codes]);
  return readings.length === 0 ? [] : [...readings, ...strayCodes(tokens, context)];
}

/** Reads from the left, and marks in `tokens` what was used. */
function takeEach(tokens: string[], readAt: (place: number) => Found | null): readonly ListReading[] {
  const readings: ListReading[] = [];
  for (const [place, token] of tokens.entries()) {
    const found = token === TAKEN ? null : readAt(place);
    if (!found) continue;
    readings.push(found.reading);
    tokens.fill(TAKEN, place, place + found.length);
  }
  return readings;
}

function exactWindowAt(tokens: readonly string[], place: number, context: ListContext): Found | null {
  for (const window of windowsAt(tokens, place)) {
    const reading = asWritten(window, context) ?? withoutX(window, context);
    if (reading) return { reading, length: window.length };
  }
  return null;
}

function asWritten(window: readonly string[], context: ListContext): ListReading | null {
  const hit = exactHit(window.join(""), context.catalog);
  return hit && fromHit(hit, context);
}

/** "w 30 x 36" */
function withoutX(window: readonly string[], context: ListContext): ListReading | null {
  const hit = window.includes("x") ? exactHit(window.filter(token => token !== "x").join(""), context.catalog) : null;
  return hit && fromHit(hit, context, readAsNote(window.join(" "), hit.groups));
}

/** Reads each code of a part once, since that may go through a whole family of the catalog. */
function codeReader(words: readonly string[], context: ListContext): ReadCode {
  const known = new Map<string, ListReading | null>();
  return token => {
    if (!known.has(token)) known.set(token, readCode(token, context, words));
    return known.get(token) ?? null;
  };
}

/** Letters with the number after them ("lsb 36"), or else the token alone. */
function codeAt(tokens: readonly string[], place: number, read: ReadCode): Found | null {
  const [token = "", next = ""] = tokens.slice(place, place + 2);
  const isSpaced = /^[a-z]{1,4}$/.test(token) && /^\d+(?:\.\d+)?$/.test(next);
  const spaced = isSpaced ? read(token + next) : null;
  if (spaced) return { reading: spaced, length: 2 };
  const reading = looksLikeCode(token) ? read(token) : null;
  return reading && { reading, length: 1 };
}

/** An alias of one or two letters is too easily something else. */
function looksLikeCode(token: string): boolean {
  return SKU_TOKEN.test(token) || (token.length >= 3 && ALIASES.has(token.toUpperCase()));
}

/** A row of a table often names its item twice: by its SKU, and in its description. */
function withoutRepeats(readings: readonly ListReading[]): readonly ListReading[] {
  const firsts = new Map<string, ListReading>();
  for (const reading of readings) {
    const skus = reading.candidates.map(group => group.item.sku).join("\n");
    if (!firsts.has(skus)) firsts.set(skus, reading);
  }
  return [...firsts.values()];
}

function strayCodes(tokens: readonly string[], context: ListContext): readonly ListReading[] {
  return tokens
    .filter(token => SKU_TOKEN.test(token) && !COUNT_TOKEN.test(token))
    .map(token => notFound(token, context, null, token));
}
