import type { InventoryItem } from "../catalog/inventoryItem";
import { Decimal } from "../values/decimal";
import { trimSpaces } from "../values/text";
import type { DesignTrimLine } from "./designTrim";
import { roundInches } from "./inches";
import { planTrimStock, type TrimStockPlan } from "./stockPlan";
import { defaultTrimChoice, trimChoices, trimIncludedByDefault } from "./trimChoices";
import { estimateTrim, type TrimEstimate, type TrimLine, trimEstimateLengths } from "./trimEstimate";
import { TRIM_ROLES, type TrimRole } from "./trimRole";
import { parseTrimLength } from "./typedLength";

/** A kind of trim that the catalog has. The design's counts go before a typed length, and that before the estimate. */
export interface TrimRow {
  readonly role: TrimRole;
  readonly choices: readonly InventoryItem[];
  /** The chosen one. */
  readonly item: InventoryItem;
  /** Ticked. */
  readonly included: boolean;
  readonly estimate: TrimEstimate;
  /** As it was typed. */
  readonly lengthText: string;
  /** Empty when the design needs none, null when it hasn't said. */
  readonly design: readonly DesignTrimLine[] | null;
  /** How many of the chosen item the quote has already. */
  readonly onQuote: Decimal;
}

export function trimRows(lines: readonly TrimLine[], catalog: readonly InventoryItem[]): readonly TrimRow[] {
  const skus = lines.map(line => line.sku);
  const estimates = estimateTrim(lines);
  return TRIM_ROLES.flatMap(role => {
    const [choices, estimate] = [trimChoices(role, catalog, skus), estimates[role]];
    const item = defaultTrimChoice(choices, skus);
    if (!item) return [];
    const [included, onQuote] = [trimIncludedByDefault(choices, skus, estimate), trimOnQuote(item.sku, lines)];
    return { role, choices, item, included, estimate, lengthText: "", design: null, onQuote };
  });
}

export function trimOnQuote(sku: string, lines: readonly TrimLine[]): Decimal {
  return Decimal.sum(lines.filter(line => line.sku === sku).map(line => line.quantity));
}

/** Without regard to the design's counts. */
export function trimRowPlan({ lengthText, estimate }: TrimRow): TrimStockPlan {
  const length = parseTrimLength(lengthText);
  return planTrimStock(length === null ? trimEstimateLengths(estimate) : [{ length, count: 1 }]);
}

export function trimRowInstalledLength(row: TrimRow): number {
  if (!row.design) return trimRowPlan(row).installedLength;
  return roundInches(row.design.reduce((sum, line) => sum + line.installedLength, 0));
}

/** In sticks. */
export function trimRowQuantity(row: TrimRow): number {
  return row.design ? row.design.reduce((sum, line) => sum + line.quantity, 0) : trimRowPlan(row).quantity;
}

/** Not while the design's counts stand in its place. */
export function lengthIsInvalid({ design, lengthText }: TrimRow): boolean {
  return !design && trimSpaces(lengthText) !== "" && parseTrimLength(lengthText) === null;
}
