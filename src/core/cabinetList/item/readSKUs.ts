import { ALIASES } from "../../language/aliases";
import { PIECE_FAMILIES } from "../../language/families";
import { wordsOf } from "../../language/words";
import { theOnly } from "../../values/lists";
import { codesIn, SKU_TOKEN, tokensOf, windowsAt } from "../text/tokens";
import { asDescribed } from "./besideCode";
import { catalogTest, exactHit, fromHit, readAsNote } from "./exactHit";
import { textBesideCode, withoutHosts } from "./itemText";
import { type ListContext, type ListReading, listReading } from "./listReading";
import { notFound } from "./notFound";
import { readCode } from "./readCode";
import { dimsBesideCodes } from "./statedSizes";

/** A reading, and how many tokens it used. */
interface Found {
  readonly reading: ListReading;
  readonly length: number;
}

type ReadCode = (token: string) => ListReading | null;

/** Stands in the place of a token that a reading has used. It is part of no window and of no code. */
const TAKEN = "#";

const NO_WORD = /^[^aeiouy]+$/;
/** "B24 or B27", "B30 or bigger" */
const OPEN = /\beither\b|(?<=\S )or\b/;
const OPEN_NOTE = "The list leaves open which one. Pick the item.";

/** Every SKU and code in a part's working text. Empty where it has none that the catalog knows. */
export function readSKUs(text: string, context: ListContext): readonly ListReading[] {
  const item = withoutHosts(text);
  const description = textBesideCode(item);
  const words = wordsOf(description);
  const readings = readWhole(item, words, context);
  if (OPEN.test(description)) return anyOf(readings);
  const only = theOnly(readings);
  return only ? [asDescribed(only, words, dimsBesideCodes(description), context)] : readings;
}

function anyOf(readings: readonly ListReading[]): readonly ListReading[] {
  const [first] = readings;
  const offered = readings.flatMap(({ candidates }) => candidates);
  return first ? [{ ...listReading("choose", offered, OPEN_NOTE), quantity: first.quantity }] : [];
}

function readWhole(text: string, words: readonly string[], context: ListContext): readonly ListReading[] {
  const tokens = [...tokensOf(text)];
  const read = codeReader(words, context);
  const isSKU = catalogTest(context.catalog);
  const written = [...tokens];
  const exact = takeEach(tokens, place => exactWindowAt(windowsAt(written, place, isSKU), context));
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

function exactWindowAt(windows: readonly (readonly string[])[], context: ListContext): Found | null {
  for (const window of windows) {
    const hit = exactHit(window.join(""), context.catalog);
    if (hit) return { reading: fromHit(hit, context), length: window.length };
    const sizes = exactHit(window.filter(token => token !== "x").join(""), context.catalog); // w 30 x 36
    if (sizes) {
      const note = readAsNote(window.join(" "), sizes.groups);
      return { reading: fromHit(sizes, context, note), length: window.length };
    }
  }
  return null;
}

/** Reads each code of a part once, since that may go through a whole family of the catalog. */
function codeReader(words: readonly string[], context: ListContext): ReadCode {
  const known = new Map<string, ListReading | null>();
  return token => {
    if (!known.has(token)) known.set(token, readCode(token, context, words));
    return known.get(token) ?? null;
  };
}

/** Letters with the sizes after them ("lsb 36", "ovd 33x90"), or else the token alone. */
function codeAt(tokens: readonly string[], place: number, read: ReadCode): Found | null {
  const [token = "", next = ""] = tokens.slice(place, place + 2);
  const isHinge = token.length === 1 && tokens[place - 1] === TAKEN;
  const isSpaced = !isHinge && /^[a-z]{1,4}$/.test(token) && /^\d+(?:\.\d+)?(?:x\d+){0,2}$/.test(next);
  const spaced = isSpaced ? read(token + next) : null;
  if (spaced) return { reading: spaced, length: 2 };
  const reading = looksLikeCode(token, tokens.length === 1) ? read(token) : null;
  return reading && { reading, length: 1 };
}

/** Letters alone are a code where they can't be a word: "bwb", "ocm". */
function looksLikeCode(token: string, isAlone: boolean): boolean {
  const letters = token.toUpperCase();
  if (SKU_TOKEN.test(token)) return true;
  return (
    token.length >= 3 && (PIECE_FAMILIES.has(letters) || (ALIASES.has(letters) && (isAlone || NO_WORD.test(token))))
  );
}

/** A row of a table often names its item twice: by its SKU, and in its description. "B15 DB18 B15" is a run along a wall. */
function withoutRepeats(readings: readonly ListReading[]): readonly ListReading[] {
  const firsts = new Map<string, ListReading>();
  for (const reading of readings) {
    const skus = reading.candidates.map(group => group.item.sku).join("\n");
    if (!firsts.has(skus)) firsts.set(skus, reading);
  }
  return firsts.size > 1 ? readings : [...firsts.values()];
}

function strayCodes(tokens: readonly string[], context: ListContext): readonly ListReading[] {
  return codesIn(tokens.join(" "))
    .filter(token => !/^\d+x\d/.test(token))
    .map(token => notFound(token, context, token));
}
