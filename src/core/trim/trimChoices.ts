import { type InventoryItem, itemIsActive } from "../catalog/inventoryItem";
import { differInColour, mainProductLine, skuCore, skuProductLine } from "../catalog/sku";
import { groupedBy, theOnly } from "../values/lists";
import { localizedStandardCompare, trim } from "../values/text";
import { type TrimEstimate, trimEstimateInstalledLength } from "./trimEstimate";
import { type TrimRole, trimRoleOf } from "./trimRole";

const USUAL_CROWN = "CM4";

/** Trim items of the catalog, including inactive ones. Searching only these is faster than searching the whole catalog. */
export function trimItems(catalog: readonly InventoryItem[]): readonly InventoryItem[] {
  return catalog.filter(({ sku }) => trimRoleOf(trim(sku)) !== null);
}

/**
 * Items of one kind of trim that match the product line of the quote's cabinets. If there are none, items of all
 * product lines.
 */
export function trimChoices(
  role: TrimRole,
  catalog: readonly InventoryItem[],
  quoteSKUs: readonly string[],
): readonly InventoryItem[] {
  const offered = offeredItems(catalog.filter(({ sku }) => trimRoleOf(trim(sku)) === role));
  const line = mainProductLine(quoteSKUs);
  const matching = offered.filter(({ sku }) => line !== "" && skuProductLine(trim(sku)) === line);
  return (matching.length > 0 ? matching : offered).toSorted((left, right) =>
    localizedStandardCompare(left.sku, right.sku),
  );
}

/** Trim that is selected when the sheet opens. Null only if there are no choices. */
export function defaultTrimChoice(
  choices: readonly InventoryItem[],
  quoteSKUs: readonly string[],
): InventoryItem | null {
  const usual = choices.find(({ sku }) => skuCore(sku) === USUAL_CROWN);
  return firstOnQuote(choices, quoteSKUs) ?? usual ?? choices[0] ?? null;
}

/** True if the quote already has this kind of trim. Toe kick is also included if the quote's cabinets need any. */
export function trimIncludedByDefault(
  choices: readonly InventoryItem[],
  quoteSKUs: readonly string[],
  estimate: TrimEstimate,
): boolean {
  if (firstOnQuote(choices, quoteSKUs)) return true;
  return estimate.role === "toe-kick" && trimEstimateInstalledLength(estimate) > 0;
}

/**
 * Trim items that can be added to a quote. Leaves out assembled versions, inactive items, and items that share their
 * SKU with another active item.
 */
export function offeredItems(items: readonly InventoryItem[]): readonly InventoryItem[] {
  const bySKU = groupedBy(items, ({ sku }) => trim(sku));
  const isTwin = (sku: string) => sku.endsWith("x") && bySKU.has(sku.slice(0, -1));
  return [...bySKU].flatMap(([sku, each]) => (isTwin(sku) ? [] : (theOnly(each.filter(itemIsActive)) ?? [])));
}

/** Finds the trim with this SKU, or else the same trim in another color. Null if there is neither. */
export function profileAmong(choices: readonly InventoryItem[], sku: string): InventoryItem | null {
  return choices.find(item => item.sku === sku) ?? choices.find(item => differInColour(item.sku, sku)) ?? null;
}

function firstOnQuote(choices: readonly InventoryItem[], quoteSKUs: readonly string[]): InventoryItem | null {
  return quoteSKUs.flatMap(sku => profileAmong(choices, sku) ?? [])[0] ?? null;
}
