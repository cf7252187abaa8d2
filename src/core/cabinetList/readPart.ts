import { isAccessory } from "../catalog/sku";
import { theOnly } from "../values/lists";
import { catalogTest } from "./exactHit";
import { inPieces } from "./inPieces";
import { MAX_LIST_QUANTITY } from "./listLimits";
import type { ListPart } from "./listParts";
import type { ListContext, ListReading } from "./listReading";
import { looseCount } from "./looseCount";
import { notFound } from "./notFound";
import { withOptionInWords } from "./optionInWords";
import { priceDoubt } from "./priceDoubt";
import { looseNote, TOO_MANY_NOTE, ZERO_NOTE } from "./quantityNotes";
import { readDescription } from "./readDescription";
import { readSKUs } from "./readSKUs";
import { mentionsSKU } from "./skuMentions";
import { dimsOf } from "./statedSizes";
import { secondCount, type TakenQuantity, takeQuantity } from "./takeQuantity";
import { type IsSKU, tokensOf } from "./tokens";
import { wordsOf } from "./words";
import { workingText } from "./workingText";

const PROSE = /\b(?:is|are|was|were|we|our|my|i|you|your|about|would|like|need|want|have|has|will|can|could)\b/;

/** A part's readings as they are shown, or none where it names no item. Notes read: quantity, product line, item. */
export function readPart(part: ListPart, context: ListContext): readonly ListReading[] {
  const { readings, doubt } = readItems(part, context);
  return readings.map(reading => withinLimit(inDoubt(outOfLine(reading, context), part.doubt ?? doubt)));
}

/** A cabinet of another product line than the list's is never sure, unless its SKU was written with that line. */
export function outOfLine(reading: ListReading, { productLine }: ListContext): ListReading {
  const [proposed] = reading.candidates;
  if (productLine === null || reading.lined || !isSure(reading) || !proposed) return reading;
  const { core, line } = proposed;
  if (line === "" || line === productLine || isAccessory(core)) return reading;
  const note = `${core} isn't in the ${productLine} product line. Pick it anyway, search for another item, or leave it out.`;
  return questioned(reading, note);
}

export function isSure({ status }: ListReading): boolean {
  return status === "exact" || status === "likely";
}

function readItems(part: ListPart, context: ListContext): { readings: readonly ListReading[]; doubt: string | null } {
  const isSKU = catalogTest(context.catalog);
  const working = workingText(part.text);
  const hasSKU = mentionsSKU(tokensOf(working), isSKU);
  const taken = takeQuantity(working, hasSKU, isSKU);
  const stated = part.columnQuantity ?? taken.quantity;
  const text = stated !== null && taken.quantity === null ? working : taken.rest;
  const readings = readText(text, hasSKU, stated !== null, context);
  const isZero = stated === 0 || readings.some(({ quantity }) => quantity === 0);
  return {
    readings: readings.map(reading => ({ ...reading, quantity: reading.quantity ?? (stated || null) })),
    doubt: isZero ? ZERO_NOTE : part.columnQuantity === null ? textDoubt(part.text, taken, hasSKU, isSKU) : null,
  };
}

function readText(text: string, hasSKU: boolean, isCounted: boolean, context: ListContext): readonly ListReading[] {
  const skus = readSKUs(text, context);
  const only = theOnly(skus);
  if (only) return [inPieces(withOptionInWords(only, wordsOf(text), context), dimsOf(text), isCounted)];
  if (skus.length > 0) return skus;
  const described = readDescription(text, context, isCounted);
  if (described) return [described];
  const isTalk = !hasSKU && (!/\d/.test(text) || PROSE.test(text));
  return isTalk ? [] : [notFound(text, context, null, null)];
}

function textDoubt(written: string, taken: TakenQuantity, hasSKU: boolean, isSKU: IsSKU): string | null {
  return taken.doubt ?? priceDoubt(written, taken.quantity !== null) ?? looseDoubt(taken, hasSKU, isSKU);
}

function looseDoubt(taken: TakenQuantity, hasSKU: boolean, isSKU: IsSKU): string | null {
  const loose = looseCount(taken.rest, isSKU, taken.quantity !== null) ?? secondCount(taken, hasSKU, isSKU);
  return loose && looseNote(loose);
}

/** A count has few digits, but a length of trim may come to any number of pieces. */
function withinLimit(reading: ListReading): ListReading {
  const isTooMany = (reading.quantity ?? 0) > MAX_LIST_QUANTITY;
  return isTooMany ? { ...inDoubt(reading, TOO_MANY_NOTE), quantity: null } : reading;
}

function inDoubt(reading: ListReading, doubt: string | null): ListReading {
  return doubt === null ? reading : { ...questioned(reading, doubt), quantityDoubt: doubt };
}

/** The person has to confirm it, and reads the reason first. */
function questioned(reading: ListReading, reason: string): ListReading {
  const note = reading.note === null ? reason : `${reason} ${reading.note}`;
  return { ...reading, status: isSure(reading) ? "choose" : reading.status, note };
}
