import { groupedBy } from "../values/lists";
import { normalize } from "../values/text";
import { type CatalogAssembly, CatalogAssemblyFilter } from "./catalogAssembly";
import type { CatalogCategory } from "./catalogCategory";
import type { InventoryItem } from "./inventoryItem";
import type { SearchIndex } from "./search";
import { alikeOnQuote, colorKind, mainProductLine, skuProductLine, splitSKU } from "./sku";

const { assemblyIn } = CatalogAssemblyFilter;
/** A cabinet may have many versions. */
const MOST_VERSIONS = 100;

/** What a cabinet has that was named without it. */
interface CabinetVersion {
  readonly lineOf: (sku: string) => string;
  readonly assembly: CatalogAssembly;
}

/** That of a line, or where this tells nothing, of the quote that it is on. */
export function usualVersion(quoted: readonly string[], sku = ""): CabinetVersion {
  /** Those of the quote, which can be long, by the kind of what was found. */
  const lines = new Map<CatalogCategory, string>();
  const usualLine = (found: string) => {
    const kind = colorKind(found);
    const line = lines.get(kind) ?? mainProductLine(alikeOnQuote(found, quoted));
    lines.set(kind, line);
    return line;
  };
  return {
    lineOf: found => skuProductLine(sku) || usualLine(found),
    assembly: [sku, ...quoted].map(assemblyIn).find(each => each !== "any") ?? "any",
  };
}

/** What an item for a line can be chosen from. A new one has no SKU yet. */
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

/** Of a cabinet's versions the wanted one comes first, which Enter takes. A SKU that was typed in full stays ahead. */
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
