import { asciiFold } from "../../language/asciiFold";
import { WORD_COUNT_TOKEN } from "../../language/countWords";
import { onceForText } from "../../values/once";
import { splitWhitespace } from "../../values/text";
import { withoutOtherNumbers } from "../count/otherNumbers";
import { COUNT_TOKEN, type IsSKU, SKU_TOKEN, tokensOf, windowsAt } from "../text/tokens";
import { workingText } from "../text/workingText";

/** "2-B24", "2xB24" and "B24(2)" are a count and a code each. */
const COUNT_BEFORE = /(?<!\S)(\d\d?[x*]?|\(\d\d?\))-?(?=[a-z]+\d)/gi;
const COUNT_BEHIND = /(?<=[a-z]\d{1,6})(?=[=*(]|[x/]\d(?!\w))/gi;

/** "3x30" */
const SIZES = /^\d+x\d+$/;

/** A word, or the words that spell one SKU. */
interface Unit {
  readonly kind: "sku" | "count" | "plain";
  /** The place of its first word. */
  readonly start: number;
}

/** Cuts a run of counted items, "2 B15 3 B30" or "B15 2 B30 3". The first item shows on which side the counts stand. */
export function splitCounts(text: string, isSKU: IsSKU): readonly string[] {
  const words = splitWhitespace(text.replace(COUNT_BEHIND, " ").replace(COUNT_BEFORE, "$1 "));
  if (words.length < 3) return [text];
  const all = unitsOf(words.map(tokenOf), isSKU).filter(({ kind }) => kind !== "plain");
  const units = withoutNames(withoutLabel(all, words), words);
  const skus = units.filter(({ kind }) => kind === "sku");
  const isFirst = units[0]?.kind === "sku";
  // The count of "W1230 W1530 2" may be for both.
  if (skus.length < 2 || units.length < (isFirst ? 2 * skus.length : skus.length + 1)) return [text];

  const starts = isFirst ? [0, ...startsOf(skus.slice(1))] : startsOf(countsBeforeSKUs(units));
  return starts.map((start, place) => words.slice(start, starts[place + 1]).join(" "));
}

/** The first number of "lot 14 - B30 (2) SB36 (1)" counts nothing. */
function withoutLabel(units: readonly Unit[], words: readonly string[]): readonly Unit[] {
  const [first] = units;
  if (first?.kind !== "count") return units;
  const lead = words.slice(0, first.start + 1).join(" ");
  return /\d/.test(lead) && !/\d/.test(withoutOtherNumbers(asciiFold(lead))) ? units.slice(1) : units;
}

/** For each SKU the first unit since the SKU before: its count, or itself. */
function countsBeforeSKUs(units: readonly Unit[]): readonly Unit[] {
  const lastSKU = units.findLastIndex(({ kind }) => kind === "sku");
  return units.filter((_, place) => place <= lastSKU && units[place - 1]?.kind !== "count");
}

/** In "5 SHM8 shoe molding" the word is no other item, but names the code's. */
function withoutNames(units: readonly Unit[], words: readonly string[]): readonly Unit[] {
  const isName = ({ start }: Unit) => /^[a-z]+$/i.test(words[start] ?? "");
  return units.filter((unit, place) => !(isName(unit) && unit.kind === "sku" && units[place - 1]?.kind === "sku"));
}

function startsOf(units: readonly Unit[]): readonly number[] {
  return units.map(({ start }) => start);
}

function unitsOf(tokens: readonly string[], isSKU: IsSKU): readonly Unit[] {
  const units: Unit[] = [];
  for (let start = 0; start < tokens.length; ) {
    const spelled = windowsAt(tokens, start, isSKU).find(window => window.length > 1 && spellsSKU(window, isSKU));
    units.push({ kind: spelled ? "sku" : kindOf(tokens[start] ?? "", isSKU), start });
    start += spelled?.length ?? 1;
  }
  return units;
}

function spellsSKU(window: readonly string[], isSKU: IsSKU): boolean {
  return isSKU(window.join("")) || (window.includes("x") && isSKU(window.filter(token => token !== "x").join("")));
}

function kindOf(token: string, isSKU: IsSKU): Unit["kind"] {
  if (COUNT_TOKEN.test(token)) return "count";
  if (isSKU(token) || (SKU_TOKEN.test(token) && !SIZES.test(token))) return "sku";
  return WORD_COUNT_TOKEN.test(token) ? "count" : "plain";
}

const tokenOf = onceForText((word: string) => tokensOf(workingText(word)).join(""));
