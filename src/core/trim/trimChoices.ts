import { type InventoryItem, itemIsActive } from "../catalog/inventoryItem";
import { differInColour, mainProductLine, skuCore, skuProductLine } from "../catalog/sku";
import { groupedBy, theOnly } from "../values/lists";
import { localizedStandardCompare, trim } from "../values/text";
import { type TrimEstimate, trimEstimateInstalledLength } from "./trimEstimate";
import { type TrimRole, trimRoleOf } from "./trimRole";

const USUAL_CROWN = "CM4";

/** All of a catalog that the rules of trim look at, inactive items too. They give the same for it as for the whole. */
export function trimItems(catalog: readonly InventoryItem[]): readonly InventoryItem[] {
  return catalog.filter(({ sku }) => trimRoleOf(trim(sku)) !== null);
}

/** The profiles that cabinets with these SKUs can have of a kind: those of their product line, where the catalog has any. */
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

/** Null only without choices. */
export function defaultTrimChoice(
  choices: readonly InventoryItem[],
  quoteSKUs: readonly string[],
): InventoryItem | null {
  const usual = choices.find(({ sku }) => skuCore(sku) === USUAL_CROWN);
  return firstOnQuote(choices, quoteSKUs) ?? usual ?? choices[0] ?? null;
}

/** Toe kick goes with every base cabinet. A molding has to be asked for, unless the quote has it already. */
export function trimIncludedByDefault(
  choices: readonly InventoryItem[],
  quoteSKUs: readonly string[],
  estimate: TrimEstimate,
): boolean {
  if (firstOnQuote(choices, quoteSKUs)) return true;
  return estimate.role === "toe-kick" && trimEstimateInstalledLength(estimate) > 0;
}

/** Neither an assembled twin, nor an item that shares its SKU with another active one. */
export function offeredItems(items: readonly InventoryItem[]): readonly InventoryItem[] {
  const bySKU = groupedBy(items, ({ sku }) => trim(sku));
  const isTwin = (sku: string) => sku.endsWith("x") && bySKU.has(sku.slice(0, -1));
  return [...bySKU].flatMap(([sku, each]) => (isTwin(sku) ? [] : (theOnly(each.filter(itemIsActive)) ?? [])));
}

/** The item of that SKU, or else the same profile in another product line. */
export function profileAmong(choices: readonly InventoryItem[], sku: string): InventoryItem | null {
  return choices.find(item => item.sku === sku) ?? choices.find(item => differInColour(item.sku, sku)) ?? null;
}

function firstOnQuote(choices: readonly InventoryItem[], quoteSKUs: readonly string[]): InventoryItem | null {
  return quoteSKUs.flatMap(sku => profileAmong(choices, sku) ?? [])[0] ?? null;
}
