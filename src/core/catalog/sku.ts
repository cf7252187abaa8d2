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

/** Crown, light rail, wall fillers, glass doors, and panels for the ends of wall cabinets. */
const TRIM_OF_WALLS = /^(?:CM|LRM|TLR|W|DP12)/;
/** Toe kick, shoe and base molding, base fillers, base end panels, and all panels as high as a base. */
const TRIM_OF_BASES = /^(?:TK|SHOE|SBM|B)|34\.5/;

/** The cabinets whose color an item has. Trim follows the wall cabinets or the bases that it goes with. */
export function colorKind(sku: string): CatalogCategory {
  const category = CatalogCategory.of(sku);
  if (category !== "accessories") return category;
  return TRIM_OF_WALLS.test(sku) ? "wall" : TRIM_OF_BASES.test(sku) ? "base" : category;
}

/** Those of a quote's SKUs that tell which color an item has there, as uppers and lowers may differ. */
export function alikeOnQuote(sku: string, quoted: readonly string[]): readonly string[] {
  const kind = colorKind(sku);
  // A vanity stands on toe kick, too.
  const kinds = kind !== "base" || CatalogCategory.of(sku) === kind ? [kind] : [kind, "vanity"];
  const alike = kind === "accessories" ? [] : quoted.filter(each => kinds.includes(CatalogCategory.of(each)));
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

/** Whether they are one item, whatever its colour and assembled or not. */
export function isSameItem(sku: string, other: string): boolean {
  return sku !== "" && skuCore(sku) === skuCore(other);
}

/** Whether they are one item in two colours, or assembled and not. */
export function isOtherVersion(sku: string, other: string): boolean {
  return sku !== other && isSameItem(sku, other);
}

/** Accessories have no assembled version, in any product line. Every cabinet has a size, and a hinge has none. */
export function isAccessory(core: string): boolean {
  return !/\d/.test(core) || CatalogCategory.of(`${core}_WS`) === "accessories";
}
