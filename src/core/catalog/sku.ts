import { groupedBy } from "../values/lists";
import { CatalogCategory } from "./catalogCategory";

export interface SKUParts {
  /** The cabinet itself: "B30" in "B30_WSx". */
  readonly core: string;
  /** The product line, "WS" in "B30_WSx". Empty without one. */
  readonly line: string;
  /** The final, lower-case x. Only a SKU with a product line can have it. */
  readonly assembled: boolean;
}

export function splitSKU(sku: string): SKUParts {
  const [, core = sku, line = "", mark = ""] = /^(.*)_([A-Za-z]+?)(x?)$/s.exec(sku) ?? [];
  return { core, line, assembled: mark !== "" };
}

export function skuCore(sku: string): string {
  return splitSKU(sku).core;
}

export function skuProductLine(sku: string): string {
  return splitSKU(sku).line;
}

/** The one that most of the SKUs have, and of two such the earlier. Empty when none has any. */
export function mainProductLine(skus: readonly string[]): string {
  const lines = groupedBy(skus.map(skuProductLine).filter(Boolean), line => line);
  return [...lines.values()].reduce((most, each) => (each.length > most.length ? each : most), [])[0] ?? "";
}

/** Those of a quote's SKUs that say which colour an item has: "uppers white, lowers gray". Of trim and the like all do. */
export function alikeOnQuote(sku: string, quoted: readonly string[]): readonly string[] {
  const category = CatalogCategory.of(sku);
  const alike = category === "accessories" ? [] : quoted.filter(each => CatalogCategory.of(each) === category);
  return alike.length > 0 ? alike : quoted;
}

/** Of the same item, not assembled. */
export function unassembledSKU(sku: string): string {
  return splitSKU(sku).assembled ? sku.slice(0, -1) : sku;
}

/** Whether they are one item in two colours, which are product lines. */
export function differInColour(sku: string, other: string): boolean {
  const [one, two] = [splitSKU(sku), splitSKU(other)];
  return one.core === two.core && one.line !== "" && two.line !== "" && one.line !== two.line;
}

/** Accessories have no assembled version, in any product line. Every cabinet has a size, and a hinge has none. */
export function isAccessory(core: string): boolean {
  return !/\d/.test(core) || CatalogCategory.of(`${core}_WS`) === "accessories";
}
