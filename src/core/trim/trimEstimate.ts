import { isAccessory, skuCore } from "../catalog/sku";
import { skuShape } from "../language/skuShape";
import type { QuoteLine } from "../quote/quoteLine";
import { Format } from "../values/format";
import { type CabinetTrim, cabinetTrim, tallHeightOf } from "./cabinetTrim";
import { type Pieces, roundInches, totalLength } from "./inches";
import { type ByRole, TRIM_ROLES, type TrimRole, trimRoleOf } from "./trimRole";

const MOST_CABINETS_ON_A_LINE = 99_999;

/** Parts of a quote line that determine how much trim is needed. */
export type TrimLine = Pick<QuoteLine, "sku" | "quantity">;

/** Estimated amount of one kind of trim for the quote's cabinets, in inches. */
export interface TrimEstimate {
  readonly role: TrimRole;
  /** Total length along the fronts of the cabinets. */
  readonly front: number;
  /** Trim along the open ends of rows of cabinets. */
  readonly pieces: readonly Pieces[];
  /** Number of cabinets that need this trim along the front. */
  readonly cabinets: number;
  readonly openEnds: number;
}

interface Cabinets extends CabinetTrim {
  readonly count: number;
}

/**
 * Estimates how much of each kind of trim the cabinets need. Ignores fractions of a cabinet, and unknown kinds of
 * cabinets.
 */
export function estimateTrim(lines: readonly TrimLine[]): ByRole<TrimEstimate> {
  const shapes = lines
    .map(({ sku, quantity }) => ({ ...skuShape(sku), count: quantity.intValue() }))
    .filter(({ count }) => count >= 1 && count <= MOST_CABINETS_ON_A_LINE);
  const tallHeight = tallHeightOf(shapes);
  const cabinets = shapes.map(shape => ({ ...cabinetTrim(shape, tallHeight), count: shape.count }));
  return Object.fromEntries(TRIM_ROLES.map(role => [role, estimateOf(role, cabinets)])) as ByRole<TrimEstimate>;
}

/** SKUs of the cabinets that need this kind of trim along the front. If there are none, all SKUs that aren't trim. */
export function cabinetsWith(role: TrimRole, lines: readonly TrimLine[]): readonly string[] {
  const skus = lines.map(({ sku }) => sku);
  const takers = skus.filter(sku => !isAccessory(skuCore(sku)) && cabinetTrim(skuShape(sku), 0).fronts?.[role]);
  return takers.length > 0 ? takers : skus.filter(sku => trimRoleOf(sku) === null);
}

export function trimEstimateLengths({ front, pieces }: TrimEstimate): readonly Pieces[] {
  return front > 0.001 ? [{ length: front, count: 1 }, ...pieces] : pieces;
}

export function trimEstimateInstalledLength(estimate: TrimEstimate): number {
  return totalLength(trimEstimateLengths(estimate));
}

/** Explains an estimate: "Fronts of 12 cabinets, 2 open ends". */
export function trimEstimateBasis(estimate: TrimEstimate): string {
  const { role, cabinets, openEnds } = estimate;
  if (role === "scribe") return "Not estimated: it follows the walls. Enter a length, or get the design's counts.";
  const parts = [
    ...(cabinets > 0 ? [`Fronts of ${Format.counted(cabinets, "cabinet")}`] : []),
    ...(openEnds > 0 ? [Format.counted(openEnds, "open end")] : []),
  ];
  if (parts.length > 0) return parts.join(", ");
  return role === "base" || role === "corner"
    ? "Only at open ends. Add an end panel or skin to count one, or enter a length."
    : "No cabinets on the quote take it.";
}

function estimateOf(role: TrimRole, cabinets: readonly Cabinets[]): TrimEstimate {
  const taken = (part: keyof CabinetTrim) =>
    cabinets.flatMap(({ [part]: lengths, count }) => {
      const length = lengths?.[role];
      return length === undefined ? [] : [{ length, count }];
    });
  const [fronts, ends] = [taken("fronts").filter(hasLength), taken("ends")];
  return {
    role,
    front: totalLength([...fronts, ...taken("overhangs")]),
    pieces: ends.filter(hasLength).map(({ length, count }) => ({ length: roundInches(length), count })),
    cabinets: countOf(fronts),
    openEnds: countOf(ends),
  };
}

function hasLength({ length }: Pieces): boolean {
  return length > 0;
}

function countOf(pieces: readonly Pieces[]): number {
  return pieces.reduce((sum, { count }) => sum + count, 0);
}
