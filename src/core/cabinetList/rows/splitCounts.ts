import { asciiFold } from "../../language/asciiFold";
import { WORD_COUNT_TOKEN } from "../../language/countWords";
import { onceForText } from "../../values/once";
import { splitWhitespace } from "../../values/text";
import { withoutOtherNumbers } from "../count/otherNumbers";
import { COUNT_TOKEN, type IsSKU, SKU_TOKEN, tokensOf, windowsAt } from "../text/tokens";
import { workingText } from "../text/workingText";

/** Quantities written without a space before or after a code: "2-B24", "2xB24", "B24(2)". */
const COUNT_BEFORE = /(?<!\S)(\d\d?[x*]?|\(\d\d?\))-?(?=[a-z]+\d)/gi;
const COUNT_BEHIND = /(?<=[a-z]\d{1,6})(?=[=*(]|[x/]\d(?!\w))/gi;

/** Quantity or SKU in a row. A SKU may consist of several words. */
interface Unit {
  readonly kind: "sku" | "count";
  /** Index of the first word of the quantity or SKU. Words between two SKUs belong to the second: "touching SB36". */
  readonly start: number;
}

/**
 * Splits a row such as "2 B15 3 B30" or "B15 2 B30 3" into items. The first item shows whether quantities come before
 * or after the codes.
 */
export function splitCounts(text: string, isSKU: IsSKU): readonly string[] {
  const words = splitWhitespace(text.replace(COUNT_BEHIND, " ").replace(COUNT_BEFORE, "$1 "));
  const units = withoutLabel(unitsOf(words.map(tokenOf), isSKU), words);
  const skus = units.filter(({ kind }) => kind === "sku");
  const isFirst = units[0]?.kind === "sku";
  // Not split if it isn't clear which item a quantity belongs to: the 2 of "W1230 W1530 2" may apply to both.
  if (skus.length < 2 || units.length < (isFirst ? 2 * skus.length : skus.length + 1)) return [text];

  const lastSKU = units.findLastIndex(({ kind }) => kind === "sku");
  const counted = units.filter((_, place) => place <= lastSKU && units[place - 1]?.kind !== "count");
  const starts = (isFirst ? skus.with(0, { kind: "sku", start: 0 }) : counted).map(({ start }) => start);
  return starts.map((start, place) => words.slice(start, starts[place + 1]).join(" "));
}

/** Skips a first number that isn't a quantity, such as the 14 of "lot 14 - B30 (2) SB36 (1)". */
function withoutLabel(units: readonly Unit[], words: readonly string[]): readonly Unit[] {
  const lead = asciiFold(words.slice(0, (units[0]?.start ?? 0) + 1).join(" "));
  return units[0]?.kind === "count" && withoutOtherNumbers(lead) !== lead ? units.slice(1) : units;
}

/** Finds the quantities and SKUs in a row. A word after a SKU describes it and isn't another item: "5 SHM8 shoe molding". */
function unitsOf(tokens: readonly string[], isSKU: IsSKU): readonly Unit[] {
  const spellsSKU = (window: readonly string[]) =>
    [window, window.filter(token => token !== "x")].some(spelled => isSKU(spelled.join("")));
  const units: Unit[] = [];
  let behindSKU = 0;
  for (let start = 0; start < tokens.length; ) {
    const spelled = windowsAt(tokens, start, isSKU).find(window => window.length > 1 && spellsSKU(window));
    const token = tokens[start] ?? "";
    const isName = units.at(-1)?.kind === "sku" && /^[a-z]+$/.test(token);
    const end = start + (spelled?.length ?? 1);
    if (!spelled && isCount(token)) units.push({ kind: "count", start });
    else if ((spelled || isSKU(token) || SKU_TOKEN.test(token)) && !isName) {
      units.push({ kind: "sku", start: units.at(-1)?.kind === "sku" ? behindSKU : start });
      behindSKU = end;
    }
    start = end;
  }
  return units;
}

/** True for a quantity, such as "2", "x2" or "two". */
export function isCount(token: string): boolean {
  return COUNT_TOKEN.test(token) || WORD_COUNT_TOKEN.test(token);
}

export const tokenOf = onceForText((word: string) => tokensOf(workingText(word)).join(""));
