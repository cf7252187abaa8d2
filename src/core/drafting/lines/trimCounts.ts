import { differInColour, skuProductLine } from "../../catalog/sku";
import { formatFeet } from "../../trim/inches";
import { planTrimStock } from "../../trim/stockPlan";
import { estimateTrim, type TrimLine, trimEstimateBasis, trimEstimateLengths } from "../../trim/trimEstimate";
import { type TrimRole, trimRoleOf } from "../../trim/trimRole";
import { Decimal } from "../../values/decimal";
import { MAX_QUANTITY } from "../draft";

const NOTE = "Tessan's count for ";

interface TrimCount {
  /** In sticks. */
  readonly quantity: Decimal;
  /** "Tessan's count for fronts of 6 cabinets, 2 open ends · 20′ 6″" */
  readonly note: string;
}

/** The cabinets say how much of it a quote needs. */
export function countsTrim(sku: string): boolean {
  return countedRole(sku) !== null;
}

/** Counts trim for these lines. Null for other SKUs, and where the cabinets take none or too much of it. */
export function trimCounter(lines: readonly TrimLine[]): (sku: string) => TrimCount | null {
  return sku => {
    const role = countedRole(sku);
    if (!role) return null;
    // Cabinets of another colour may have the same in theirs.
    const others = lines.filter(line => differInColour(line.sku, sku)).map(line => skuProductLine(line.sku));
    const estimate = estimateTrim(lines.filter(line => !others.includes(skuProductLine(line.sku))))[role];
    const { quantity, installedLength } = planTrimStock(trimEstimateLengths(estimate));
    if (quantity < 1 || quantity > MAX_QUANTITY) return null;
    const basis = trimEstimateBasis(estimate);
    const note = `${NOTE}${basis.charAt(0).toLowerCase()}${basis.slice(1)} · ${formatFeet(installedLength)}`;
    return { quantity: Decimal.of(quantity), note };
  };
}

/** The reasons that "; " joined, without those that were counts. */
export function withoutTrimNote(reasons: readonly string[]): readonly string[] {
  return reasons.flatMap(reason => reason.split("; ")).filter(part => part !== "" && !part.startsWith(NOTE));
}

/** Scribe follows the walls. */
function countedRole(sku: string): TrimRole | null {
  const role = trimRoleOf(sku);
  return role === "scribe" ? null : role;
}
