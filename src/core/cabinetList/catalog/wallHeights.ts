import { heightOf, WALL_FAMILIES } from "../../language/families";
import { majority, theOnly } from "../../values/lists";
import { isSure, type ListReading } from "../item/listReading";
import type { CatalogGroup } from "./listCatalog";

/** Inches. Shorter wall cabinets hang over a stove or fridge, so they don't show the height used elsewhere. */
const LEAST_USUAL_HEIGHT = 30;

/** Most frequent height of the wall cabinets on a list, in inches. Null for a tie, or if no height is known. */
export function commonWallHeight(readings: readonly ListReading[]): string | null {
  return majority(
    readings.filter(isSure).flatMap(({ candidates: [proposed], quantity }) => {
      const height = proposed && isWall(proposed) && heightOf(proposed);
      return height && Number(height) >= LEAST_USUAL_HEIGHT ? [[height, quantity || 1] as const] : [];
    }),
  );
}

/** Selects the wall cabinet of this height if the list gives only a width. The user can still pick another height. */
export function withWallHeight(reading: ListReading, height: string | null): ListReading {
  if (height === null || !lacksOnlyHeight(reading)) return reading;
  const settled = theOnly(reading.candidates.filter(group => heightOf(group) === height));
  if (!settled) return reading;
  return {
    ...reading,
    status: "likely",
    candidates: [settled, ...reading.candidates.filter(group => group !== settled)],
    notes: [[`${height}" tall, like the other wall cabinets on the list.`]],
  };
}

/**
 * True if only the height of a wall cabinet is unknown. False if there is a warning, because filling in the height
 * would remove it.
 */
function lacksOnlyHeight({ status, candidates, sizeMissing, quantityDoubt }: ListReading): boolean {
  const kinds = new Set(candidates.map(({ family, dims: [width] }) => `${family} ${width}`));
  const isChoice = status === "choose" && !sizeMissing && quantityDoubt === null;
  return isChoice && candidates.length >= 2 && kinds.size === 1 && candidates.every(isWall);
}

function isWall({ family }: CatalogGroup): boolean {
  return WALL_FAMILIES.has(family);
}
