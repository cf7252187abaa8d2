import { groupedBy } from "../values/lists";
import { CatalogCategory } from "./catalogCategory";

export interface SKUParts {
  /** Part before the product line: "B30" in "B30_WSx". */
  readonly core: string;
  /** Product line, which stands for a color: "WS" in "B30_WSx". Empty if the SKU has none. */
  readonly line: string;
  /** True if a lower-case x follows the product line, as in "B30_WSx". */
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

/** Most frequent product line among the SKUs, such as "WS". Empty if no SKU has a product line. */
export function mainProductLine(skus: readonly string[]): string {
  const lines = groupedBy(skus.map(skuProductLine).filter(Boolean), line => line);
  return [...lines.values()].reduce((most, each) => (each.length > most.length ? each : most), [])[0] ?? "";
}

/** Trim of wall cabinets: crown molding, light rail, wall fillers, glass doors and end panels. */
const TRIM_OF_WALLS = /^(?:CM|LRM|TLR|W|DP12)/;
/** Trim of base cabinets: toe kick, shoe and base molding, fillers, end panels, and all panels as high as a base cabinet. */
const TRIM_OF_BASES = /^(?:TK|SHOE|SBM|B)|34\.5/;

/**
 * Kind of cabinet whose color the item has to match. Trim matches the wall or base cabinets that it is attached to.
 * "accessories" means that no such kind is known.
 */
export function colorKind(sku: string): CatalogCategory {
  const category = CatalogCategory.of(sku);
  if (category !== "accessories") return category;
  return TRIM_OF_WALLS.test(sku) ? "wall" : TRIM_OF_BASES.test(sku) ? "base" : category;
}

/**
 * Finds SKUs on the quote that should have the same color as `sku`. Prefers the same kind of cabinet, because wall and
 * base colors may differ.
 */
export function skusForColor(sku: string, quoted: readonly string[]): readonly string[] {
  const kind = colorKind(sku);
  // Toe kick can belong to a vanity too.
  const kinds = kind !== "base" || CatalogCategory.of(sku) === kind ? [kind] : [kind, "vanity"];
  const alike = kind === "accessories" ? [] : quoted.filter(each => kinds.includes(CatalogCategory.of(each)));
  return alike.length > 0 ? alike : quoted;
}

/** Removes the final x of an assembled cabinet: "B30_WSx" becomes "B30_WS". */
export function unassembledSKU(sku: string): string {
  return splitSKU(sku).assembled ? sku.slice(0, -1) : sku;
}

/** Whether the SKUs stand for the same item in different colors. */
export function differInColour(sku: string, other: string): boolean {
  const [one, two] = [splitSKU(sku), splitSKU(other)];
  return one.core === two.core && one.line !== "" && two.line !== "" && one.line !== two.line;
}

/** Whether the SKUs stand for the same item, regardless of color and assembly. */
export function isSameItem(sku: string, other: string): boolean {
  return sku !== "" && skuCore(sku) === skuCore(other);
}

/** Whether the SKUs stand for the same item, but differ in color or assembly. */
export function isOtherVersion(sku: string, other: string): boolean {
  return sku !== other && isSameItem(sku, other);
}

/** Whether `core`, a SKU without its product line, belongs to an accessory. The SKU of a cabinet always contains digits. */
export function isAccessory(core: string): boolean {
  return !/\d/.test(core) || CatalogCategory.of(`${core}_WS`) === "accessories";
}
