import { ALIASES } from "../../language/aliases";
import { PIECE_FAMILIES } from "../../language/families";
import { withoutHosts } from "../../language/mentions";
import { wordsOf } from "../../language/words";
import { theOnly } from "../../values/lists";
import { onceForText } from "../../values/once";
import { codesIn, SKU_TOKEN, tokensOf, windowsAt } from "../text/tokens";
import { asDescribed } from "./besideCode";
import { catalogTest, exactHit, fromHit, readAsNote } from "./exactHit";
import { textBesideCode } from "./itemText";
import { type ListContext, type ListReading, listReading } from "./listReading";
import { notFound } from "./notFound";
import { readCode } from "./readCode";
import { dimsBesideCodes } from "./statedSizes";

/** Item found in a text, and the number of words in its code. */
interface Found {
  readonly reading: ListReading;
  readonly length: number;
}

/** Replaces words that already belong to an item, so that they can't become part of another code. */
const TAKEN = "#";

const NO_WORD = /^[^aeiouy]+$/;
/** Words that leave the choice open: "B24 or B27", "B30 or bigger". */
const OPEN = /\beither\b(?! way| side| end)|(?<=\S )or\b/;
const OPEN_NOTE = ["The list leaves open which one.", "Pick the item."];

/** Finds all SKUs and similar codes in a text that `workingText` has cleaned up. Empty if the catalog has none of them. */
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
  return first ? [{ ...listReading("choose", offered, ...OPEN_NOTE), quantity: first.quantity }] : [];
}

function readWhole(text: string, words: readonly string[], context: ListContext): readonly ListReading[] {
  const tokens = [...tokensOf(text)];
  const read = onceForText((token: string) => readCode(token, context, words));
  /** True if any word is a code with digits. Words without digits are then no codes: the "shoe" of "SHM8 shoe molding". */
  const hasCode = tokens.some(token => SKU_TOKEN.test(token));
  const mayName = (window: readonly string[]) => !hasCode || /\d/.test(window.join(""));
  const isSKU = catalogTest(context.catalog);
  const written = [...tokens];
  const exact = takeEach(tokens, place => exactWindowAt(windowsAt(written, place, isSKU).filter(mayName), context));
  const codes = takeEach(tokens, place =>
    mayName(written.slice(place, place + 2)) ? codeAt(tokens, place, read) : null,
  );
  const named = [...exact, ...codes];
  // "B15 DB18 B15" lists three cabinets along a wall, but a single code that is repeated counts once.
  const readings = new Set(named.map(({ candidates: [first] }) => first)).size > 1 ? named : named.slice(0, 1);
  return readings.length === 0 ? [] : [...readings, ...strayCodes(tokens, context)];
}

/** Finds items from left to right. Replaces the words of each item in `tokens`, so that they aren't used twice. */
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
    const plain = exactHit(window.join(""), context.catalog);
    const hit = plain ?? exactHit(window.filter(token => token !== "x").join(""), context.catalog); // w 30 x 36
    if (!hit) continue;
    const note = plain ? null : readAsNote(window.join(" "), hit.groups);
    return { reading: fromHit(hit, context, note), length: window.length };
  }
  return null;
}

/** Finds the item for the code that begins at `place`. The code may be written with a space: "lsb 36", "ovd 33x90". */
function codeAt(tokens: readonly string[], place: number, read: (token: string) => ListReading | null): Found | null {
  const [token = "", next = ""] = tokens.slice(place, place + 2);
  const isHinge = token.length === 1 && tokens[place - 1] === TAKEN;
  const isSpaced = !isHinge && /^[a-z]{1,4}$/.test(token) && /^\d+(?:\.\d+)?(?:x\d+){0,2}$/.test(next);
  const spaced = isSpaced ? read(token + next) : null;
  if (spaced) return { reading: spaced, length: 2 };
  const reading = looksLikeCode(token, tokens.length === 1) ? read(token) : null;
  return reading && { reading, length: 1 };
}

/** True if a word may be a code. Without digits, it must be a known abbreviation, such as "bwb" or "ocm". */
function looksLikeCode(token: string, isAlone: boolean): boolean {
  const letters = token.toUpperCase();
  const isKind = PIECE_FAMILIES.has(letters) || (ALIASES.has(letters) && (isAlone || NO_WORD.test(token)));
  return SKU_TOKEN.test(token) || (token.length >= 3 && isKind);
}

function strayCodes(tokens: readonly string[], context: ListContext): readonly ListReading[] {
  return codesIn(tokens.join(" "))
    .filter(token => /\d/.test(token) && !/^\d+x\d/.test(token))
    .map(token => notFound(token, context, token));
}
