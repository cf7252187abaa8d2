import type { InventoryItem } from "../catalog/inventoryItem";
import { differInColour, skuProductLine } from "../catalog/sku";
import type { Addition } from "../quote/quoteLine";
import { Decimal } from "../values/decimal";
import { trimSpaces } from "../values/text";
import type { DesignTrimLine } from "./designTrim";
import { roundInches } from "./inches";
import { planTrimStock, type TrimStockPlan } from "./stockPlan";
import { defaultTrimChoice, offeredItems, trimChoices, trimIncludedByDefault } from "./trimChoices";
import { cabinetsWith, estimateTrim, type TrimEstimate, type TrimLine, trimEstimateLengths } from "./trimEstimate";
import { TRIM_ROLES, type TrimRole } from "./trimRole";
import { parseTrimLength } from "./typedLength";

/** Trim item with the amount that the quote's cabinets need. */
interface TrimProfile {
  readonly item: InventoryItem;
  readonly estimate: TrimEstimate;
  /** Number of pieces already on the quote. */
  readonly onQuote: Decimal;
  /**
   * The same trim in the quote's other colors. `quantity` is the number of pieces needed. It is 0 if the quote has no
   * cabinets in that color.
   */
  readonly others: readonly (Addition & Pick<TrimProfile, "onQuote">)[];
}

/**
 * Row of the sheet for one kind of trim. Its length is calculated from the design or typed by the user, and otherwise
 * estimated.
 */
export interface TrimRow extends TrimProfile {
  readonly role: TrimRole;
  readonly choices: readonly InventoryItem[];
  /** True if the user wants this trim on the quote. */
  readonly included: boolean;
  /** Length as the user typed it. Empty to use the estimate. */
  readonly lengthText: string;
  /** Trim that the design needs. Empty if it needs none. Null if this is unknown. */
  readonly design: readonly DesignTrimLine[] | null;
}

export function trimRows(lines: readonly TrimLine[], catalog: readonly InventoryItem[]): readonly TrimRow[] {
  const skus = lines.map(line => line.sku);
  return TRIM_ROLES.flatMap(role => {
    const choices = trimChoices(role, catalog, cabinetsWith(role, lines));
    const item = defaultTrimChoice(choices, skus);
    if (!item) return [];
    const profile = trimProfile(role, item, lines, catalog);
    const included = trimIncludedByDefault(choices, skus, profile.estimate);
    return { role, choices, included, lengthText: "", design: null, ...profile };
  });
}

export function trimProfile(
  role: TrimRole,
  item: InventoryItem,
  lines: readonly TrimLine[],
  catalog: readonly InventoryItem[],
): TrimProfile {
  const colours = new Set(cabinetsWith(role, lines).map(skuProductLine));
  const estimateOf = (isOf: (colour: string) => boolean) =>
    estimateTrim(lines.filter(({ sku }) => isOf(skuProductLine(sku))))[role];
  const others = offeredItems(catalog.filter(({ sku }) => differInColour(sku, item.sku))).flatMap(other => {
    const colour = skuProductLine(other.sku);
    const onQuote = trimOnQuote(other.sku, lines);
    if (!colours.has(colour)) return onQuote.isZero() ? [] : { item: other, quantity: Decimal.zero, onQuote };
    const { quantity } = planTrimStock(trimEstimateLengths(estimateOf(each => each === colour)));
    return quantity === 0 ? [] : { item: other, quantity: Decimal.of(quantity), onQuote };
  });
  const counted = others.flatMap(other => (other.quantity.isZero() ? [] : skuProductLine(other.item.sku)));
  const estimate = estimateOf(colour => !counted.includes(colour));
  return { item, estimate, onQuote: trimOnQuote(item.sku, lines), others };
}

export function trimOnQuote(sku: string, lines: readonly TrimLine[]): Decimal {
  return Decimal.sum(lines.filter(line => line.sku === sku).map(line => line.quantity));
}

/**
 * Plans how many sticks of trim to buy for the typed or estimated length. Not for lengths calculated from the kitchen
 * design.
 */
export function trimRowPlan({ lengthText, estimate }: TrimRow): TrimStockPlan {
  const length = parseTrimLength(lengthText);
  return planTrimStock(length === null ? trimEstimateLengths(estimate) : [{ length, count: 1 }]);
}

export function trimRowInstalledLength(row: TrimRow): number {
  if (!row.design) return trimRowPlan(row).installedLength;
  return roundInches(row.design.reduce((sum, line) => sum + line.installedLength, 0));
}

/** Number of sticks of trim to buy. */
export function trimRowQuantity(row: TrimRow): number {
  return row.design ? row.design.reduce((sum, line) => sum + line.quantity, 0) : trimRowPlan(row).quantity;
}

/** True if the typed text isn't a length. False if a length from the design replaces it. */
export function lengthIsInvalid({ design, lengthText }: TrimRow): boolean {
  return !design && trimSpaces(lengthText) !== "" && parseTrimLength(lengthText) === null;
}
