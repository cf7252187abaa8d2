/*
 * Decides from an item's SKU under which assembly filters it is shown. `assemblyIn` turns the SKU
 * into an assembly value, which `includes` then compares with the chosen filter.
 */
import { isOneOf } from "../values/equal";
import { isAccessory, splitSKU } from "./sku";

/** "any" stands for items without an assembled version, such as accessories. */
export type CatalogAssembly = "unassembled" | "assembled" | "any";
export type CatalogAssemblyFilter = "unassembled" | "assembled" | "all";

/**
 * The order of these keys is also the order of `CatalogAssemblyFilter.all`.
 */
const TITLES: Readonly<Record<CatalogAssemblyFilter, string>> = {
  unassembled: "Unassembled cabinets",
  assembled: "Assembled cabinets",
  all: "All items",
};

export const CatalogAssemblyFilter = {
  all: Object.keys(TITLES) as readonly CatalogAssemblyFilter[],
  isFilter: (value: unknown): value is CatalogAssemblyFilter => isOneOf(CatalogAssemblyFilter.all, value),
  title: (filter: CatalogAssemblyFilter): string => TITLES[filter],
  assemblyIn(sku: string): CatalogAssembly {
    const { core, line, assembled } = splitSKU(sku);
    // An accessory such as TK8_SW does have a line, so checking the line alone would hide it under
    // one of the filters.
    if (line === "" || isAccessory(core)) return "any";
    return assembled ? "assembled" : "unassembled";
  },
  includes: (filter: CatalogAssemblyFilter, assembly: CatalogAssembly): boolean =>
    filter === "all" || assembly === "any" || filter === assembly,
};
