import { type InventoryItem, itemIsActive } from "../../catalog/inventoryItem";
import { isAccessory, splitSKU } from "../../catalog/sku";
import { forEachInSteps, Prepared, type Steps } from "../../http/steps";
import { QuoteAssemblyMode } from "../../quote/assemblyMode";
import { addToList, theOnly } from "../../values/lists";
import { onceForEach } from "../../values/once";

type Items = readonly InventoryItem[];
export type ItemsBySKU = ReadonlyMap<string, Items>;

export const DUPLICATE_SKU_NOTE = "More than one catalog item has this SKU. Pick the right one.";

/** Active items by SKU. Cached, because a review looks up the assembled version of every candidate each time it is drawn. */
export const activeBySKU = onceForEach((items: Items) => new Prepared(filingActive(items)));

/**
 * SKU of the assembled or RTA version of an item. Null if `sku` already is that version, or if assembly makes no
 * difference.
 */
export function versionSKU(sku: string, assembled: boolean): string | null {
  const parts = splitSKU(sku);
  if (parts.line === "") return QuoteAssemblyMode.replacementSKU(assembled ? "assembled" : "unassembled", sku);
  if (parts.assembled === assembled) return null;
  if (!assembled) return sku.slice(0, -1);
  return isAccessory(parts.core) ? null : `${sku}x`;
}

/**
 * Catalog items that are the assembled or RTA version of `item`: none, one or several. Null if `item` needs no
 * replacement.
 */
export function versions(item: InventoryItem, assembled: boolean, items: Items): Items | null {
  const sku = versionSKU(item.sku, assembled);
  return sku === null ? null : withSKU(sku, items);
}

/** Item to put on the quote, in its assembled or RTA version. Null if the catalog lacks that version, or has several. */
export function quotedChoice(item: InventoryItem, assembled: boolean, items: Items): InventoryItem | null {
  return theOnly(versions(item, assembled, items) ?? [item]);
}

/** Item to display and price. Falls back to `item` if its assembled or RTA version isn't clear. */
export function quotedItem(item: InventoryItem, assembled: boolean, items: Items): InventoryItem {
  return quotedChoice(item, assembled, items) ?? item;
}

/**
 * Converts a picked item to its RTA version, so that the list's assembly setting alone decides what is quoted. Keeps
 * the item if that version doesn't lead back to it.
 */
export function chosen(item: InventoryItem, items: Items): InventoryItem {
  const unassembled = quotedChoice(item, false, items);
  return unassembled && quotedChoice(unassembled, true, items) === item ? unassembled : item;
}

/** Same cabinet in another product line, or null. An accessory stays unchanged if the line lacks it. */
export function inProductLine(item: InventoryItem, line: string, items: Items): InventoryItem | null {
  const parts = splitSKU(item.sku);
  if (parts.line === "" || parts.line === line) return item;
  const found = withSKU(`${parts.core}_${line}${parts.assembled ? "x" : ""}`, items);
  return found.length === 0 && isAccessory(parts.core) ? item : theOnly(found);
}

const NONE_ASSEMBLED =
  "The catalog has no assembled cabinets at all: they come with “Include composite items and kits” in Settings → Preferences.";

const assembledOnes = onceForEach((items: Items) => ({
  exist: items.some(item => itemIsActive(item) && splitSKU(item.sku).assembled),
}));

/** Explains that a setting excludes all assembled items from the catalog. Null if the catalog has some. */
export function noneAssembled(items: Items): string | null {
  return assembledOnes(items).exist ? null : NONE_ASSEMBLED;
}

export function missingVersionNote(sku: string, assembled: boolean, items: Items): string {
  const why = assembled && noneAssembled(items);
  if (why) return `${why} Or switch the list to RTA.`;
  const [missing, other] = assembled ? ["assembled", "RTA"] : ["RTA", "Assembled"];
  return `The catalog has no ${missing} version of ${sku}. Pick another item, leave the line out, or switch the list to ${other}.`;
}

/** Active catalog items with this SKU. Several items may share one. */
export function withSKU(sku: string, items: Items): Items {
  return activeBySKU(items).result.get(sku) ?? [];
}

function* filingActive(items: Items): Steps<ItemsBySKU> {
  const bySKU = new Map<string, InventoryItem[]>();
  yield* forEachInSteps(items, item => {
    if (itemIsActive(item)) addToList(bySKU, item.sku, item);
  });
  return bySKU;
}
