import { groupedBy } from "../values/lists";
import { normalize } from "../values/text";
import { CatalogAssemblyFilter } from "./catalogAssembly";
import type { InventoryItem } from "./inventoryItem";
import type { SearchIndex } from "./search";
import { splitSKU } from "./sku";

const { assemblyIn } = CatalogAssemblyFilter;

/**
 * What an item for a line can be chosen from. Enter takes the first, so of a cabinet's two versions the one comes first that
 * is assembled like the first cabinet among `skus`: the line's own, and then the others'. A SKU that was typed in full stays
 * ahead.
 */
export function searchForLine(
  index: SearchIndex,
  query: string,
  skus: readonly string[],
  limit: number,
): readonly InventoryItem[] {
  const assembly = skus.map(assemblyIn).find(each => each !== "any");
  const isOther = ({ sku }: InventoryItem) => assemblyIn(sku) !== assembly;
  const cabinet = (item: InventoryItem) => {
    const { core, line } = splitSKU(item.sku);
    const isNamed = normalize(item.sku) === normalize(query);
    return isNamed || line === "" ? item.id : `${core}_${line}`;
  };
  const versions = [...groupedBy(index.search(query, limit), cabinet).values()];
  return versions.flatMap(each => each.toSorted((left, right) => Number(isOther(left)) - Number(isOther(right))));
}
