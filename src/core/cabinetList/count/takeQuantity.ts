import { wholeCount } from "../../language/countWords";
import { singleSpaced } from "../../language/patterns";
import type { IsSKU } from "../text/tokens";
import { COUNT_FORMS } from "./countForms";
import { fractionNote, signedNote } from "./quantityNotes";

export interface TakenQuantity {
  /** Null where the text states no count, or none that is a whole number from 0 up. */
  readonly quantity: number | null;
  /** The text without the count, which would be read again as a size. */
  readonly rest: string;
  readonly doubt: string | null;
}

/** How many characters beside a count are looked at. With all of them, a text of many numbers would take seconds. */
const CONTEXT = 48;

/** A count that is said twice, as in "two (2)", is taken out twice. */
export function takeQuantity(working: string, hasSKU: boolean, isSKU: IsSKU): TakenQuantity {
  const taken = firstCount(working, hasSKU, isSKU);
  const again = taken.quantity === null ? null : firstCount(taken.rest, hasSKU, isSKU);
  return again?.quantity === taken.quantity ? { ...taken, rest: again.rest } : taken;
}

function firstCount(working: string, hasSKU: boolean, isSKU: IsSKU): TakenQuantity {
  // Asking first is much cheaper than `matchAll`, which copies its pattern.
  for (const form of COUNT_FORMS.filter(({ stretch }) => working.search(stretch) >= 0)) {
    for (const { 0: stretch, 1: count = "", index: start } of working.matchAll(form.stretch)) {
      const end = start + stretch.length;
      const [before, after] = [working.slice(Math.max(start - CONTEXT, 0), start), working.slice(end, end + CONTEXT)];
      if (form.isCount?.({ count, stretch, before, after, hasSKU, isSKU }) === false) continue;
      return {
        quantity: form.count ?? wholeCount(count),
        rest: without(working, start, end),
        doubt: doubtOn(count),
      };
    }
  }
  return { quantity: null, rest: working, doubt: null };
}

function doubtOn(count: string): string | null {
  if (count.startsWith("-")) return signedNote(count);
  if (wholeCount(count) === null && /[./]/.test(count)) return fractionNote(count);
  return null;
}

/** Brackets that held nothing else go with the count. Once its bases are counted, "3 drawer bases" has no other count. */
function without(text: string, start: number, end: number): string {
  const rest = `${text.slice(0, start)} ${text.slice(end)}`;
  return singleSpaced(rest.replace(/[([{] +[)\]}]/, " ").replace(/\b(base|cabinet)s\b/g, "$1"));
}
