import { skuCore, unassembledSKU } from "../../catalog/sku";
import { Decimal } from "../../values/decimal";
import type { LineOnQuote } from "../catalog/listDefaults";
import { ON_QUOTE_NOTE, quotedNote, removedNote, swappedNote } from "../count/quantityNotes";
import { MINUS_NOTE } from "../rows/ticks";
import { codesIn } from "../text/tokens";
import { workingText } from "../text/workingText";
import { ADDS, type ReadPart } from "./changes";
import { isSure, type ListReading } from "./listReading";
import { inDoubt } from "./readPart";

/**
 * Compares what a list quotes or removes with the quote. In an answer to the quote's e-mail, "> 3 B30" orders nothing
 * if the quote has 3 B30. "Remove 2 W1830" asks if the quote has any.
 */
export function besideQuote(
  read: readonly ReadPart[],
  onQuote: readonly LineOnQuote[],
  text: string,
): readonly ReadPart[] {
  const older = read.filter(({ part }) => part.isOlder).flatMap(({ named }) => named.map(skuOf));
  const repeated = new Set(older.filter(sku => countOn(onQuote, sku) > 0));
  const asked = (reading: ListReading) => {
    const count = countOn(onQuote, skuOf(reading));
    return inDoubt(withoutNote(reading), quotedNote(count > 0 ? `${count} ${skuOf(reading)}` : "none"));
  };
  const quoted = (reading: ListReading): ListReading => {
    if (!isSure(reading)) return reading;
    const isThere = countOn(onQuote, skuOf(reading)) === (reading.quantity ?? 1);
    return isThere ? { ...reading, status: "exact", note: ON_QUOTE_NOTE, isOnQuote: true } : asked(reading);
  };
  const ordersAgain = (reading: ListReading) => isSure(reading) && repeated.has(skuOf(reading)) && !ADDS.test(text);

  return read.map(each => {
    const { part, named, readings } = each;
    const removed = removedFrom(onQuote, each);
    if (removed) {
      const asking = withRemoval(each, `${countOn(onQuote, removed)} ${removed}`);
      return { ...each, part: { ...part, text: each.said }, readings: asking };
    }
    if (part.isOlder && repeated.size > 0 && readings.length > 0) return { ...each, readings: named.map(quoted) };
    return { ...each, readings: readings.map(one => (ordersAgain(one) ? asked(one) : one)) };
  });
}

/** SKU on the quote that a part of the list removes: "no SB36", "- SB36", "SB33 instead of the SB36". */
function removedFrom(onQuote: readonly LineOnQuote[], { part, named }: ReadPart): string | undefined {
  const codes = (text: string | null) => codesIn(workingText(text ?? ""));
  const kept = codes(part.text);
  const dropped = codes(part.correctedFrom).filter(code => !kept.includes(code));
  const isRemoved = part.isTurnedDown || part.doubt === MINUS_NOTE;
  const skus = onQuote.map(({ sku }) => unassembledSKU(sku));
  return skus.find(
    sku => dropped.includes(skuCore(sku).toLowerCase()) || (isRemoved && named.some(each => skuOf(each) === sku)),
  );
}

/** Asks for the removal, or about the item that is wanted instead. `there` is what the quote has: "2 SB36_WS". */
function withRemoval({ part, named, readings }: ReadPart, there: string): readonly ListReading[] {
  const wanted = part.doubt === MINUS_NOTE ? [] : readings.filter(({ candidates }) => candidates.length > 0);
  if (wanted.length > 0) return wanted.map(reading => inDoubt(reading, swappedNote(there)));
  return named.slice(0, 1).map(reading => ({ ...inDoubt(withoutNote(reading), removedNote(there)), candidates: [] }));
}

function withoutNote(reading: ListReading): ListReading {
  return { ...reading, note: null, quantityDoubt: null };
}

function skuOf({ candidates: [item] }: ListReading): string {
  return unassembledSKU(item?.item.sku ?? "");
}

function countOn(onQuote: readonly LineOnQuote[], unassembled: string): number {
  const lines = onQuote.filter(({ sku }) => unassembledSKU(sku) === unassembled);
  return Decimal.sum(lines.map(({ quantity }) => quantity)).doubleValue();
}
