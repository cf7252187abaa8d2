import { heightOf, WALL_FAMILIES } from "../../language/families";
import { majority, theOnly } from "../../values/lists";
import { isSure, type ListReading } from "../item/listReading";
import type { CatalogGroup } from "./listCatalog";

/** A lower one hangs over a stove or a fridge, and says nothing of the others. */
const LEAST_USUAL_HEIGHT = 30;

/** The height that most of a list's sure wall cabinets have. */
export function commonWallHeight(readings: readonly ListReading[]): string | null {
  return majority(
    readings.filter(isSure).flatMap(({ candidates: [proposed], quantity }) => {
      const height = proposed && isWall(proposed) && heightOf(proposed);
      return height && Number(height) >= LEAST_USUAL_HEIGHT ? [[height, quantity || 1] as const] : [];
    }),
  );
}

/** Settles a wall cabinet that was named by its width alone. The other heights stay on offer. */
export function withWallHeight(reading: ListReading, height: string | null): ListReading {
  if (height === null || !lacksOnlyHeight(reading)) return reading;
  const settled = theOnly(reading.candidates.filter(group => heightOf(group) === height));
  if (!settled) return reading;
  return {
    ...reading,
    status: "likely",
    candidates: [settled, ...reading.candidates.filter(group => group !== settled)],
    note: `${height}" tall, like the other wall cabinets on the list.`,
  };
}

/** A height answers neither a size that the catalog lacks nor a quantity in doubt: those warnings have to stay. */
function lacksOnlyHeight({ status, candidates, sizeMissing, quantityDoubt }: ListReading): boolean {
  const kinds = new Set(candidates.map(({ family, dims: [width] }) => `${family} ${width}`));
  const isChoice = status === "choose" && !sizeMissing && quantityDoubt === null;
  return isChoice && candidates.length >= 2 && kinds.size === 1 && candidates.every(isWall);
}

function isWall({ family }: CatalogGroup): boolean {
  return WALL_FAMILIES.has(family);
}
