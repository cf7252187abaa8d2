import { type InventoryItem, itemIsActive } from "../catalog/inventoryItem";
import { skuCore, skuProductLine } from "../catalog/sku";
import { groupedBy, theOnly } from "../values/lists";
import { localizedStandardCompare, trim } from "../values/text";
import { type TrimEstimate, trimEstimateInstalledLength } from "./trimEstimate";
import { type TrimRole, trimRoleOf } from "./trimRole";

const USUAL_CROWN = "CM4";

/** All of a catalog that the rules of trim look at, inactive items too. They give the same for it as for the whole. */
export function trimItems(catalog: readonly InventoryItem[]): readonly InventoryItem[] {
  return catalog.filter(({ sku }) => trimRoleOf(trim(sku)) !== null);
}

/** The profiles that a quote can have of a kind: those of its own product line, where the catalog has any. */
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

/** The one that most of the SKUs have, and of two such the earlier. Empty when none has any. */
function mainProductLine(skus: readonly string[]): string {
  const lines = groupedBy(skus.map(skuProductLine).filter(Boolean), line => line);
  return [...lines.values()].reduce((most, each) => (each.length > most.length ? each : most), [])[0] ?? "";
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
function offeredItems(items: readonly InventoryItem[]): readonly InventoryItem[] {
  const bySKU = groupedBy(items, ({ sku }) => trim(sku));
  const isTwin = (sku: string) => sku.endsWith("x") && bySKU.has(sku.slice(0, -1));
  return [...bySKU].flatMap(([sku, each]) => (isTwin(sku) ? [] : (theOnly(each.filter(itemIsActive)) ?? [])));
}

function firstOnQuote(choices: readonly InventoryItem[], quoteSKUs: readonly string[]): InventoryItem | null {
  return quoteSKUs.flatMap(sku => choices.find(item => item.sku === sku) ?? [])[0] ?? null;
}
