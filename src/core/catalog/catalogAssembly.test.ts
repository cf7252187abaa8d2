/*
 * Passes sample SKUs through `assemblyIn` and its result through `includes` once per filter, then
 * compares the filters that let the item through.
 */
import { expect, test } from "vitest";
import { CatalogAssemblyFilter } from "./catalogAssembly";

test.each([
  { what: "a cabinet", sku: "B30_WS", filters: ["unassembled", "all"] },
  { what: "an assembled cabinet", sku: "B30_WSx", filters: ["assembled", "all"] },
  { what: "an accessory of any line", sku: "TK8_SW", filters: ["unassembled", "assembled", "all"] },
  { what: "an item without a line", sku: "ROLL-OUT18", filters: ["unassembled", "assembled", "all"] },
  { what: "an item without a SKU", sku: "", filters: ["unassembled", "assembled", "all"] },
])("$what is shown under $filters", ({ sku, filters }) => {
  const assembly = CatalogAssemblyFilter.assemblyIn(sku);
  // Filtering keeps the order of `all`, so each expected list must name its filters in that order.
  expect(CatalogAssemblyFilter.all.filter(filter => CatalogAssemblyFilter.includes(filter, assembly))).toEqual(filters);
});
