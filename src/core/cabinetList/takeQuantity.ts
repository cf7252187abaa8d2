import {
  BRACKETED_COUNT,
  BROKEN_COUNT,
  COUNT_AFTER_CODE,
  COUNT_AFTER_PLACE,
  COUNT_TIMES,
  COUNT_WITH_UNIT,
  type CountForm,
  DRAWER_BASE_COUNT,
  HYPHENED_COUNT,
  JOINED_COUNT,
  LABELLED_COUNT,
  LEADING_COUNT,
  NUMBERED_COUNT,
  PLUS_COUNT,
  ROUGH_COUNT,
  SIGNED_COUNT,
  STRAY_COUNT,
  TIMES_COUNT,
  TOTAL_COUNT,
  TRAILING_COUNT,
  UNREAD_COUNT,
  VAGUE_COUNT,
} from "./countForms";
import { wholeCount } from "./countWords";
import { singleSpaced } from "./patterns";
import { fractionNote, looseNote, signedNote } from "./quantityNotes";
import type { IsSKU } from "./tokens";

export interface TakenQuantity {
  /** Null where the text states no count, or none that is a whole number from 0 up. */
  readonly quantity: number | null;
  /** The text without the count, which would be read again as a size. */
  readonly rest: string;
  readonly doubt: string | null;
}

/** The first that the text has counts: what needs a warning, then what says that it is a count, then bare numbers. */
const FORMS: readonly CountForm[] = [
  SIGNED_COUNT, //       -2
  BROKEN_COUNT, //       one and a half
  UNREAD_COUNT, //       x?
  ROUGH_COUNT, //        about 10
  LABELLED_COUNT, //     qty 2
  COUNT_WITH_UNIT, //    2 pcs
  TIMES_COUNT, //        B30 x 2
  COUNT_TIMES, //        2 x B30
  PLUS_COUNT, //         B30 +2
  TOTAL_COUNT, //        2 per unit = 12
  JOINED_COUNT, //       2B30
  HYPHENED_COUNT, //     B30-2
  LEADING_COUNT, //      2 B30
  BRACKETED_COUNT, //    B30 (2)
  TRAILING_COUNT, //     B30 2
  COUNT_AFTER_CODE, //   B30 2 white
  NUMBERED_COUNT, //     2. B30
  COUNT_AFTER_PLACE, //  bath 2 V2421
  DRAWER_BASE_COUNT, //  two drawer base
  VAGUE_COUNT, //        a few B30
  STRAY_COUNT, //        send 10 B30
];

/** How many characters beside a count are looked at. With all of them, a text of many numbers would take seconds. */
const CONTEXT = 48;

/** A count that is said twice, as in "two (2)", is taken out twice. */
export function takeQuantity(working: string, hasSKU: boolean, isSKU: IsSKU): TakenQuantity {
  const taken = firstCount(working, hasSKU, isSKU);
  const again = taken.quantity === null ? null : firstCount(inSingular(taken.rest), hasSKU, isSKU);
  return again?.quantity === taken.quantity && again.doubt === null ? { ...taken, rest: again.rest } : taken;
}

function firstCount(working: string, hasSKU: boolean, isSKU: IsSKU): TakenQuantity {
  // Asking first is much cheaper than `matchAll`, which copies its pattern.
  for (const form of FORMS.filter(({ stretch }) => working.search(stretch) >= 0)) {
    for (const { 0: stretch, 1: count = "", index: start } of working.matchAll(form.stretch)) {
      const end = start + stretch.length;
      const [before, after] = [working.slice(Math.max(start - CONTEXT, 0), start), working.slice(end, end + CONTEXT)];
      if (form.isCount?.({ count, stretch, before, after, hasSKU, isSKU }) === false) continue;
      return { quantity: wholeCount(count), rest: without(working, start, end), doubt: doubtOn(count, form) };
    }
  }
  return { quantity: null, rest: working, doubt: null };
}

/** Another count beside the one that was taken: "2 B30 x 3". A size that the code has too is none: "2 B30 (30)". */
export function secondCount({ quantity, rest }: TakenQuantity, hasSKU: boolean, isSKU: IsSKU): string | null {
  const second =
    quantity === null ? null : takeQuantity(inSingular(rest).replace(NUMBERED_COUNT.stretch, ""), hasSKU, isSKU);
  if (!second?.quantity || second.quantity === quantity || second.doubt !== null) return null;
  const count = String(second.quantity);
  return count.length > 1 && second.rest.includes(count) ? null : count;
}

function doubtOn(count: string, { isUnsure }: CountForm): string | null {
  if (count.startsWith("-")) return signedNote(count);
  if (wholeCount(count) === null && /[./]|half|quarter/.test(count)) return fractionNote(count);
  return isUnsure && count !== "1" ? looseNote(count) : null;
}

/** Once its bases are counted, "3 drawer bases" has no other count. */
function inSingular(rest: string): string {
  return rest.replace(/\b(base|cabinet)s\b/g, "$1");
}

/** Brackets that held nothing else go with the count. */
function without(text: string, start: number, end: number): string {
  return singleSpaced(`${text.slice(0, start)} ${text.slice(end)}`.replace(/[([{] +[)\]}]/, " "));
}
