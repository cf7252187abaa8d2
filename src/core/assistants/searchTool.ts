/*
 * Reads the query and limit, collects matching catalog items, and turns each into plain fields
 * with its assembled version's SKU and price beside it. The items come from the catalog search or,
 * when that finds nothing, from the candidates of a list parse. Prices leave as text, or as null
 * when unknown.
 */
import { searchCatalogForList } from "../cabinetList/catalog/listCatalog";
import { matchCabinetList } from "../cabinetList/matchCabinetList";
import type { InventoryItem } from "../catalog/inventoryItem";
import { versions } from "../catalog/itemVersions";
import type { JSONObject } from "../values/json";
import { theOnly } from "../values/lists";
import { prefixFittingUTF16 } from "../values/text";
import { type QuotingCatalog, ToolResult } from "./quotingCatalog";
import { ToolArgument, ToolError } from "./toolArguments";

const USUAL_LIMIT = 10;
/**
 * Counted in UTF-16 units.
 */
const LONGEST_DESCRIPTION = 500;

/** Searches the catalog for an AI assistant. Lists a cabinet and its assembled version as one result. */
export function searchTool(given: JSONObject, catalog: QuotingCatalog) {
  const query = ToolArgument.requiredWords(given, "query");
  const found = itemsFor(query, limitOf(given), catalog.items);
  return { catalog: ToolResult.catalog(catalog), items: found.map(item => foundItem(item, catalog.items)) };
}

function limitOf({ limit }: JSONObject): number {
  const number = ToolArgument.number(limit, "limit", { least: 1, most: 50 });
  // Bounds are checked before this, so 0.5 is reported as below 1, not as a fraction. A missing
  // limit is null and skips the check.
  if (number && !number.rounded(0).eq(number)) throw new ToolError("limit must be a whole number.");
  return number?.intValue() ?? USUAL_LIMIT;
}

/**
 * Searches the catalog. If nothing is found, parses the query like a line of a pasted list, which also recognizes other
 * brands' codes.
 */
function itemsFor(query: string, limit: number, items: readonly InventoryItem[]): readonly InventoryItem[] {
  const found = searchCatalogForList(items, query, limit);
  if (found.length > 0) return found;
  const read = matchCabinetList(query, items).lines.flatMap(line => line.candidates);
  // Duplicates go before the cut, so a repeated item doesn't use up the limit: B36, B30, B36 with
  // a limit of 2 gives B36 and B30.
  return [...new Set(read)].slice(0, limit);
}

function foundItem(item: InventoryItem, items: readonly InventoryItem[]) {
  // No version becomes an empty list, which makes both assembled fields null. With several, the
  // first gives the SKU, but the price stays null because they may differ.
  const assembled = versions(item, true, items) ?? [];
  return {
    sku: item.sku,
    name: item.name,
    description: prefixFittingUTF16(item.invoiceDescription, LONGEST_DESCRIPTION),
    unit: item.unit,
    unitPrice: ToolResult.money(item.rate),
    assembledSKU: assembled[0]?.sku ?? null,
    assembledUnitPrice: ToolResult.money(theOnly(assembled)?.rate ?? null),
    assembledVersions: assembled.length > 1 ? assembled.map(ToolResult.item) : undefined,
  };
}
