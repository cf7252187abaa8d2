import { groupedBy } from "../values/lists";
import { normalize } from "../values/text";
import { type CatalogAssembly, CatalogAssemblyFilter } from "./catalogAssembly";
import type { CatalogCategory } from "./catalogCategory";
import type { InventoryItem } from "./inventoryItem";
import type { SearchIndex } from "./search";
import { colorKind, mainProductLine, skuProductLine, skusForColor, splitSKU } from "./sku";

const { assemblyIn } = CatalogAssemblyFilter;
/** Smallest number of matches to sort, so that all versions of a cabinet are among them. */
const MOST_VERSIONS = 100;

/** Product line and assembly to prefer when the user types only "B30", for which there are many versions. */
interface CabinetVersion {
  readonly lineOf: (sku: string) => string;
  readonly assembly: CatalogAssembly;
}

/** Prefers the product line and assembly of `sku`, the line being changed, or else those that are usual on the quote. */
export function usualVersion(quoted: readonly string[], sku = ""): CabinetVersion {
  /** Caches the usual product line for each kind of item, because the quote can be long. */
  const lines = new Map<CatalogCategory, string>();
  const usualLine = (found: string) => {
    const kind = colorKind(found);
    const line = lines.get(kind) ?? mainProductLine(skusForColor(found, quoted));
    lines.set(kind, line);
    return line;
  };
  return {
    lineOf: found => skuProductLine(sku) || usualLine(found),
    assembly: [sku, ...quoted].map(assemblyIn).find(each => each !== "any") ?? "any",
  };
}

/**
 * Finds items that the user can choose for a line of the quote. `sku` is the line's current one, and undefined for a
 * new line.
 */
export function searchForLine(
  index: SearchIndex,
  query: string,
  quoted: readonly string[],
  sku: string | undefined,
  limit: number,
): readonly InventoryItem[] {
  const found = index.search(query, Math.max(limit, MOST_VERSIONS));
  return versionsInOrder(found, query, usualVersion(quoted, sku)).slice(0, limit);
}

/**
 * Sorts the versions of each cabinet so that the preferred product line and assembly come first, because Enter takes
 * the first result. A SKU that was typed in full stays ahead.
 */
export function versionsInOrder(
  found: readonly InventoryItem[],
  query: string,
  { lineOf, assembly }: CabinetVersion,
): readonly InventoryItem[] {
  const typed = normalize(query);
  const cabinet = ({ id, sku }: InventoryItem) => {
    const { core, line } = splitSKU(sku);
    return line === "" || normalize(sku) === typed ? id : core;
  };
  const versions = [...groupedBy(found, cabinet).values()];
  return versions.flatMap(each => {
    const productLine = each.length > 1 ? lineOf(each[0]?.sku ?? "") : "";
    const differences = ({ sku }: InventoryItem) =>
      2 * Number(skuProductLine(sku) !== productLine) + Number(assemblyIn(sku) !== assembly);
    return each.toSorted((left, right) => differences(left) - differences(right));
  });
}
