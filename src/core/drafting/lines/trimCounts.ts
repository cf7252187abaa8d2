import { differInColour, skuProductLine } from "../../catalog/sku";
import { formatFeet } from "../../trim/inches";
import { planTrimStock } from "../../trim/stockPlan";
import { estimateTrim, type TrimLine, trimEstimateBasis, trimEstimateLengths } from "../../trim/trimEstimate";
import { type TrimRole, trimRoleOf } from "../../trim/trimRole";
import { Decimal } from "../../values/decimal";
import { MAX_QUANTITY } from "../draft";

const NOTE = "Tessan's count for ";

interface TrimCount {
  /** Number of sticks, the pieces in which trim is sold. */
  readonly quantity: Decimal;
  /** Explains the quantity to the user: "Tessan's count for fronts of 6 cabinets, 2 open ends · 20′ 6″". */
  readonly note: string;
}

/** Whether the SKU is trim whose quantity can be calculated from the cabinets. */
export function countsTrim(sku: string): boolean {
  return countedRole(sku) !== null;
}

/** Creates a function that calculates how much of a trim SKU these lines need. Null if there is no valid quantity. */
export function trimCounter(lines: readonly TrimLine[]): (sku: string) => TrimCount | null {
  return sku => {
    const role = countedRole(sku);
    if (!role) return null;
    // Skips cabinets in another color if the quote has this trim in their color.
    const others = lines.filter(line => differInColour(line.sku, sku)).map(line => skuProductLine(line.sku));
    const estimate = estimateTrim(lines.filter(line => !others.includes(skuProductLine(line.sku))))[role];
    const { quantity, installedLength } = planTrimStock(trimEstimateLengths(estimate));
    if (quantity < 1 || quantity > MAX_QUANTITY) return null;
    const basis = trimEstimateBasis(estimate);
    const note = `${NOTE}${basis.charAt(0).toLowerCase()}${basis.slice(1)} · ${formatFeet(installedLength)}`;
    return { quantity: Decimal.of(quantity), note };
  };
}

/** Splits reasons joined by "; " and removes notes about calculated quantities. */
export function withoutTrimNote(reasons: readonly string[]): readonly string[] {
  return reasons.flatMap(reason => reason.split("; ")).filter(part => part !== "" && !part.startsWith(NOTE));
}

/**
 * Kind of trim, if its quantity can be calculated from the cabinets. Null for scribe molding, which depends on the
 * walls.
 */
function countedRole(sku: string): TrimRole | null {
  const role = trimRoleOf(sku);
  return role === "scribe" ? null : role;
}
