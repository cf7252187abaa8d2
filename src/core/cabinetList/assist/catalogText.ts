import type { InventoryItem } from "../../catalog/inventoryItem";
import { withSKU } from "../../catalog/itemVersions";
import { forEachInSteps, type Steps, sortedInSteps } from "../../http/steps";
import { singleSpaced } from "../../language/patterns";
import { listCatalogOf } from "../catalog/listCatalog";
import { linesOf } from "../rows/listRows";

const HEADING = `# Catalog
SKU | name | "x" when an assembled version exists (the same SKU with "x" added)`;

/**
 * Text with all SKUs from which the AI may choose. If `productLine` is null, it covers all product lines. Sorted, so
 * that the same items always give the same text.
 */
export function* catalogText(items: readonly InventoryItem[], productLine: string | null): Steps<string> {
  const skus = new Set<string>();
  yield* forEachInSteps(listCatalogOf(items).groups, ({ item, line }) => {
    if (productLine === null || line === "" || line === productLine) skus.add(item.sku);
  });
  const sorted = yield* sortedInSteps([...skus], (left, right) => (left < right ? -1 : 1));
  const rows = [HEADING];
  yield* forEachInSteps(sorted, sku => rows.push(catalogRow(sku, items)));
  return rows.join("\n");
}

function catalogRow(sku: string, items: readonly InventoryItem[]): string {
  const [item] = withSKU(sku, items);
  const name = singleSpaced(item?.name ?? "") || singleSpaced(linesOf(item?.invoiceDescription ?? "")[0] ?? "");
  return `${sku} | ${name}${withSKU(`${sku}x`, items).length > 0 ? " | x" : ""}`;
}
