/*
 * Generates a large catalog by arithmetic on each item's index, without random numbers or a clock,
 * so equal counts give equal catalogs. For each item a picker chooses line, family, width and
 * height in turn, and a separate number sequence chooses the words of the description. The order
 * of the picks is part of the result: moving one changes the SKUs.
 */
import { CatalogCategory } from "../../core/catalog/catalogCategory";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { splitSKU } from "../../core/catalog/sku";
import { Decimal } from "../../core/values/decimal";
import { item } from "./items";

const LINES = ["WS", "SW", "ES", "GR", "NB", "TB", "CW", "LG", "HS", "MB", "PW", "SG", "DW", "RO", "AG", "ML"];
const CABINETS = [
  ["B", "Base cabinet"],
  ["SB", "Sink base cabinet"],
  ["DB", "Drawer base cabinet"],
  ["BBC", "Blind base corner cabinet"],
  ["W", "Wall cabinet"],
  ["WDC", "Diagonal corner wall cabinet"],
  ["WMC", "Microwave wall cabinet"],
  ["WBC", "Blind wall corner cabinet"],
  ["V", "Vanity"],
  ["VSD", "Vanity with drawers"],
  ["PW", "Pantry"],
  ["OVD", "Double oven cabinet"],
] as const;
const WIDTHS = ["09", "12", "15", "18", "21", "24", "27", "30", "33", "36", "39", "42", "45", "48"];
const HEIGHTS = ["12", "15", "18", "21", "24", "30", "36", "42", "54", "96"];
/**
 * Keeps only the core of each white accessory's SKU, because manyItems adds the ending of the
 * picked line.
 */
const ACCESSORIES = CatalogCategory.rows
  .filter(([sku, category]) => category === "accessories" && sku.endsWith("_WS"))
  .map(([sku]) => splitSKU(sku).core);
/**
 * Splitting at any whitespace makes the line breaks and indentation of this text harmless.
 */
const WORDS =
  `adjustable shelf shelves solid birch plywood box dovetail drawer soft close hinge door full overlay shaker style
  painted white grey navy oak finish interior natural maple frame with two one three for kitchen bath laundry pull-out
  organizer glass ready reversible left right hand opening includes toe kick panel side matching crown light rail
  undermount glides heavy duty concealed lazy susan corner tall utility`.split(/\s+/);

/**
 * Made-up catalog, unsorted, and equal in each run. Most cabinets come assembled and unassembled. Every 40 items
 * include an accessory, and a service without a SKU.
 */
export function manyItems(count: number): readonly InventoryItem[] {
  return Array.from({ length: count }, (_, index) => {
    // Items 2 and 3 share the number 9973, which picks TB, OVD, 36 and 21: OVD3621_TB and
    // OVD3621_TBx. As 9973 has no factor in common with the 26,880 combinations (16 × 12 × 14 ×
    // 10), cabinet SKUs don't repeat within the first 53,760 items.
    const pick = picker(Math.floor(index / 2) * 9973);
    const line = pick(LINES);
    const [family, title] = pick(CABINETS);
    const [width, height] = [pick(WIDTHS), pick(HEIGHTS)];
    const cabinet = {
      sku: `${family}${width}${height}_${line}${index % 2 === 0 ? "" : "x"}`,
      name: `${title} ${width} x ${height}`,
    };
    const accessory = { sku: `${pick(ACCESSORIES)}_${line}`, name: "Accessory" };
    const service = { sku: "", name: `Delivery, zone ${index}` };
    // Indexes 0, 40, 80 are accessories and 20, 60, 100 are services, so the cabinet after each of
    // them has no unassembled partner. Rates run from 99.00 to 998.99; item 1 costs 178.19.
    return item({
      ...(index % 40 === 0 ? accessory : index % 40 === 20 ? service : cabinet),
      id: String(4_600_000_000_000 + index),
      invoiceDescription: description(index, width),
      rate: Decimal.of(9900 + ((index * 7919) % 90_000)).dividedBy(Decimal.hundred),
    });
  });
}

/** Picks values by the remainders of a number, so that a combination repeats only after all others were used. */
function picker(number: number): <Value>(values: readonly Value[]) => Value {
  // Works like reading digits: the remainder selects a value, and the quotient is left for the
  // next pick.
  let rest = number;
  return <Value>(values: readonly Value[]) => {
    const value = values[rest % values.length] as Value;
    rest = Math.floor(rest / values.length);
    return value;
  };
}

/** Text of 14 words. Three of ten have characters that aren't letters. */
function description(index: number, width: string): string {
  // Starts at 1 or more, because zero would stay zero. The products stay below 2^53, so they are
  // exact.
  let random = index + 1;
  const words = Array.from({ length: 13 }, () => {
    random = (random * 48_271) % 2_147_483_647;
    return WORDS[random % WORDS.length];
  });
  // The width is the first of the 14 words. Indexes ending in 0, 1 or 2 get the inch mark and
  // dash.
  return `${width}${index % 10 < 3 ? "″ –" : ""} ${words.join(" ")}`;
}
