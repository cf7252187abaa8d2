/*
 * Writes an item's details as plain text with one fact per line. `itemCopySummary` sets the order
 * of the lines and leaves the part list of a composite item to `componentLines`. All stock figures
 * and the time of the check belong to the same `basis`. The item's own availability isn't worked
 * out here but passed in as `forSale`, while that of the parts is read from their stock.
 */
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { joinPresent } from "../values/text";
import {
  type InventoryItem,
  type ItemComponent,
  itemAvailable,
  itemTypeLabel,
  partsByTracking,
  StockBasis,
  stockReadAt,
} from "./inventoryItem";

/**
 * Text with an item's details, for the clipboard. `forSale` includes the `unassembled` cabinets, because they can be
 * assembled.
 */
export function itemCopySummary(
  item: InventoryItem,
  currencyCode: string,
  precision: number,
  basis: StockBasis,
  forSale: Decimal | null,
  unassembled: InventoryItem | null = null,
): string {
  const basisName = StockBasis.title(basis).toLowerCase();
  const counted = unassembled ? `${basisName}, with ${unassembled.sku}` : basisName;
  // An empty description still takes up a line, so the lines after it keep their positions.
  return [
    item.name,
    `SKU: ${item.sku}`,
    `Selling price: ${Format.rate(item.rate, currencyCode, precision)}`,
    `Available for sale (${counted}): ${inUnits(quantity(forSale), item)}`,
    item.invoiceDescription,
    ...(item.kind === "composite" ? [`Component inventory (${basisName}):`, ...componentLines(item, basis)] : []),
    `Checked: ${Format.iso8601(stockReadAt(item, basis))}`,
  ].join("\n");
}

/**
 * Null components mean that the parts are unknown, which is reported differently from a list
 * without tracked parts.
 */
function componentLines(item: InventoryItem, basis: StockBasis): readonly string[] {
  const type = itemTypeLabel(item).toLowerCase();
  if (!item.components) return [`Not provided. Refresh this ${type} to check its components.`];
  const { tracked, unconfirmed } = partsByTracking(item.components);
  const lines = tracked.map(component => componentLine(component, type, basis));
  // Parts with unknown tracking are named together, without figures. Parts known to be untracked
  // are left out, and the notice about them appears only if nothing else was listed.
  if (unconfirmed.length > 0) {
    lines.push(`Inventory tracking not confirmed: ${unconfirmed.map(component => component.item.name).join(", ")}`);
  } else if (tracked.length === 0) lines.push("No inventory-tracked components.");
  return lines;
}

function componentLine({ item, quantity: required, stockError }: ItemComponent, type: string, basis: StockBasis) {
  const name = item.sku === "" ? item.name : `${item.name} (${item.sku})`;
  // An error takes precedence over any stock figure that the part still has.
  const available = stockError === null ? quantity(itemAvailable(item, basis)) : "Unable to refresh";
  return `${name} — Required per ${type}: ${inUnits(quantity(required), item)}; Available for sale: ${inUnits(available, item)}`;
}

/**
 * `figure` may also be a notice, which gets the unit too, as in "Not provided pcs".
 */
function inUnits(figure: string, { unit }: InventoryItem): string {
  return joinPresent([figure, unit], " ");
}

function quantity(amount: Decimal | null): string {
  return Format.quantity(amount, "Not provided");
}
