import { FAMILY_NAMES } from "../../language/kindNames";
import { type Groups, preferLine, rank, standardDepth } from "./candidates";
import { CHOICE_LIMIT, type ListContext, type ListReading, listReading } from "./listReading";

/** Offers the nearest sizes if the catalog lacks the requested one. Null if the items in `pool` have no sizes. */
export function missingSize(pool: Groups, width: string, where: string, context: ListContext): ListReading | null {
  const offered = rank(nearestSizes(pool, width, context), context).slice(0, CHOICE_LIMIT);
  if (offered.length === 0) return null;
  return {
    ...listReading("choose", offered, missingNote(offered, width, where), "Pick the nearest size."),
    sizeMissing: true,
  };
}

/** Items of the requested width, or else of the next smaller and the next larger width. */
function nearestSizes(pool: Groups, width: string, { productLine }: ListContext): Groups {
  const sameWidth = pool.filter(group => group.dims[0] === width);
  if (sameWidth.length > 0) return standardDepth(preferLine(sameWidth, productLine), false);
  const nearest = widthsAround(Number(width), pool);
  const around = pool.filter(group => nearest.includes(group.dims[0]));
  return preferLine(around, productLine);
}

function widthsAround(wanted: number, pool: Groups): readonly (string | undefined)[] {
  const widths = pool
    .filter((group, place) => group.dims[0] !== pool[place - 1]?.dims[0]) // items of equal width are adjacent
    .flatMap(group => group.dims[0] ?? [])
    .sort((left, right) => Number(left) - Number(right));
  const below = widths.findLast(width => Number(width) < wanted);
  const above = widths.find(width => Number(width) > wanted);
  return [below, above].filter(width => width !== undefined);
}

function missingNote(offered: Groups, width: string, where: string): string {
  const name = FAMILY_NAMES.get(offered[0]?.family ?? "") ?? "cabinet";
  const missing = offered.some(group => group.dims[0] === width) ? `${name} that size` : `${width}" ${name}`;
  return `No ${missing} ${where}.`;
}
