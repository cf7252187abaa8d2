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

/** Accessories have no assembled version, in any product line. */
export function isAccessory(core: string): boolean {
  return CatalogCategory.of(`${core}_WS`) === "accessories";
}
