import { PIECE_FAMILIES } from "../../language/families";
import type { ListReading } from "./listReading";
import type { StatedDimension } from "./statedSizes";

const PIECE_INCHES = 96;

/** Converts a length of trim into pieces of 8 feet. With a quantity, the length may be that of each piece. */
export function inPieces(reading: ListReading, dims: readonly StatedDimension[], isCounted: boolean): ListReading {
  const length = dims.find(size => size.role === "length");
  const pieces = Math.ceil(Number(length?.value ?? 0) / PIECE_INCHES);
  if (pieces < 2 || reading.status === "unmatched") return reading;
  if (!reading.candidates.every(({ family }) => PIECE_FAMILIES.has(family))) return reading;
  return {
    ...reading,
    status: isCounted ? "choose" : reading.status === "exact" ? "likely" : reading.status,
    notes: [...reading.notes, [`${length?.feet} ft is ${pieces} pieces of 8 ft.`]],
    quantity: reading.quantity ?? (isCounted ? null : pieces),
  };
}
