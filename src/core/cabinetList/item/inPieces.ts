import { PIECE_FAMILIES } from "../../language/families";
import { joinPresent } from "../../values/text";
import type { ListReading } from "./listReading";
import type { StatedDimension } from "./statedSizes";

const PIECE_INCHES = 96;

/** Trim that was asked for by its length, in as many pieces as that takes. Beside a count, that may be the length of each. */
export function inPieces(reading: ListReading, dims: readonly StatedDimension[], isCounted: boolean): ListReading {
  const length = dims.find(size => size.role === "length");
  const pieces = Math.ceil(Number(length?.value ?? 0) / PIECE_INCHES);
  if (pieces < 2 || reading.status === "unmatched") return reading;
  if (!reading.candidates.every(({ family }) => PIECE_FAMILIES.has(family))) return reading;
  return {
    ...reading,
    status: isCounted ? "choose" : reading.status === "exact" ? "likely" : reading.status,
    note: joinPresent([reading.note ?? "", `${length?.feet} ft is ${pieces} pieces of 8 ft.`], " "),
    quantity: reading.quantity ?? (isCounted ? null : pieces),
  };
}
