/*
 * Turns SKUs into catalog items with readable names, and lists the colors in which an item comes.
 * The SKU is split into family, sizes and tail, and the family, with or without the tail, selects
 * a title from a table. Everything else about an item comes from the shared `item` defaults or
 * from the caller's changes. The company's whole list is built once, when the module loads.
 */
import { CatalogCategory } from "../../core/catalog/catalogCategory";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { skuShape } from "../../core/language/skuShape";
import { item } from "./items";

/**
 * Keys are a family, or a family joined with its tail. A family that isn't listed gets the title
 * "Item".
 */
const TITLES: Readonly<Record<string, string>> = {
  B: "Base Cabinet",
  BPOUT: "Spice Pull-Out Base Cabinet",
  BGC: "Trash Can Base Cabinet",
  DB: "Drawer Base Cabinet",
  SB: "Sink Base Cabinet",
  FSB: "Farm Sink Base Cabinet",
  SBA: "Diagonal Sink Base Cabinet",
  BBC: "Blind Corner Base Cabinet",
  LS: "Lazy Susan Base Cabinet",
  MDB: "Microwave Drawer Base Cabinet",
  BES: "Base End Shelf",
  BEA: "Angled Base End Cabinet",
  BEC: "Base End Cabinet",
  PW: "Pantry Wall Cabinet",
  PB: "Pantry Base Cabinet",
  OVD: "Double Oven Cabinet",
  FD: "Knee Drawer",
  ROLLOUT: "Pull-Out Tray",
  W: "Wall Cabinet",
  WMC: "Microwave Wall Cabinet",
  WRC: "Wine Rack Cabinet",
  GH: "Stemware Holder",
  WDC: "Diagonal Corner Wall Cabinet",
  WEOS: "Wall End Open Shelf",
  WEC: "Wall End Cabinet",
  WBC: "Blind Corner Wall Cabinet",
  V: "Vanity Sink Cabinet",
  VSD: "Vanity with Drawers",
  WG: "Glass Door",
  WDCG: "Diagonal Glass Door",
  DP: "Decorative Door Panel",
  FP: "Fluted Pilaster",
  HDP: "Half Decorative Post",
  BEP: "Base End Panel",
  WEP: "Wall End Panel",
  SP: "Skin Panel",
  SKINPANEL: "Skin Panel",
  SIDEPANEL: "Side Panel",
  FRIDGEPANEL: "Fridge Panel",
  WF: "Wall Filler",
  BF: "Base Filler",
  CM: "Crown Molding",
  TK: "Toe Kick",
  TKS: "Toe Kick Skirt",
  TKSR: "Toe Kick Skirt Return",
  OCM: "Outside Corner Molding",
  SHOE: "Shoe Molding",
  TLR: "Traditional Light Rail Molding",
  LRM: "Light Rail Molding",
  SM: "Scribe Molding",
  SBM: "Base Molding",
  BDFF: "Floating Shelf",
  BEFF: "Floating Shelf",
  IEB: "Island End Block",
  SAMPLEDOOR: "Sample Door",
  PAINT: "Paint",
  TOUCHUPKIT: "Touch-Up Kit",
};

/** Active item. Its ID is its SKU, and its name follows from the SKU, such as "30 x 36 Wall Cabinet". */
export function cabinet(sku: string, changes: Partial<InventoryItem> = {}): InventoryItem {
  const { family, sizes, tail } = skuShape(sku);
  // The longer key is tried first. Family WDC with tail G gives "Diagonal Glass Door", while WDC
  // with an unlisted combination falls back to "Diagonal Corner Wall Cabinet".
  const title = TITLES[family + tail] ?? TITLES[family] ?? "Item";
  // Without sizes the joined text is empty, and trim removes the space left before the title.
  // Changing `sku` through `changes` leaves the ID and name of the original SKU, so change those
  // too if they must agree.
  return item({ id: sku, sku, name: `${sizes.join(" x ")} ${title}`.trim(), ...changes });
}

export function cabinets(...skus: readonly string[]): readonly InventoryItem[] {
  // Passing `cabinet` directly to map would hand it the index as `changes`. A repeated SKU gives
  // two items with the same ID.
  return skus.map(sku => cabinet(sku));
}

/** The company's 201 items in white, not assembled. Floating shelves have no color. */
export const COMPANY_ITEMS = cabinets(...CatalogCategory.rows.map(([sku]) => sku));

/** Colors of cabinets, by the end of the SKU. */
export const COLOURS: ReadonlyMap<string, string> = new Map([
  ["WS", "White"],
  ["GS", "Gray"],
  ["NS", "Navy"],
]);

/** SKUs of an item in all its colors, white first. */
export function inColours(sku: string): readonly string[] {
  // "B30_WS" gives B30_WS, B30_GS and B30_NS, in the order of the map. A SKU with another ending,
  // such as "B30_WSx", is returned alone.
  return sku.endsWith("_WS") ? [...COLOURS.keys()].map(line => sku.replace(/WS$/, line)) : [sku];
}
