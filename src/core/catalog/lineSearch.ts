import { groupedBy } from "../values/lists";
import { normalize } from "../values/text";
import { type CatalogAssembly, CatalogAssemblyFilter } from "./catalogAssembly";
import type { CatalogCategory } from "./catalogCategory";
import type { InventoryItem } from "./inventoryItem";
import type { SearchIndex } from "./search";
import { colorKind, mainProductLine, skuProductLine, skusForColor, splitSKU } from "./sku";

const { assemblyIn } = CatalogAssemblyFilter;
/** Number of matches that are sorted, even if fewer are shown. Large enough for all versions of a cabinet. */
const MOST_VERSIONS = 100;

/** Preferred color and assembly when the user types only "B30", which has many versions. Each product line is a color. */
interface CabinetVersion {
  readonly lineOf: (sku: string) => string;
  readonly assembly: CatalogAssembly;
}

/** Color and assembly that a search shows first, taken from the replaced item `sku` or else from the quote. */
export function usualVersion(quoted: readonly string[], sku = ""): CabinetVersion {
  /** Most frequent product line on the quote, cached for each kind of item. */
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

/** Finds items for a line of the quote. `sku` is the item that the line has now, or undefined for a new line. */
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

/** Puts the preferred color and assembly of each cabinet first, because Enter chooses the first result. */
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
