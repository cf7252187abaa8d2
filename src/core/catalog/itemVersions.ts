import { forEachInSteps, Prepared, type Steps } from "../http/steps";
import { QuoteAssemblyMode } from "../quote/assemblyMode";
import { addToList, theOnly } from "../values/lists";
import { onceForEach } from "../values/once";
import { type InventoryItem, itemIsActive } from "./inventoryItem";
import { isAccessory, splitSKU } from "./sku";

type Items = readonly InventoryItem[];
export type ItemsBySKU = ReadonlyMap<string, Items>;

export const DUPLICATE_SKU_NOTE = ["More than one catalog item has this SKU.", "Pick the right one."] as const;

/** Active catalog items, keyed by SKU. Cached, because the list review looks up many SKUs whenever it is displayed. */
export const activeBySKU = onceForEach((items: Items) => new Prepared(filingActive(items)));

/** SKU of an item's assembled or unassembled (RTA) version. Null if `sku` already is that version, or if there is none. */
export function versionSKU(sku: string, assembled: boolean): string | null {
  const parts = splitSKU(sku);
  if (parts.line === "") return QuoteAssemblyMode.replacementSKU(assembled ? "assembled" : "unassembled", sku);
  if (parts.assembled === assembled) return null;
  if (!assembled) return sku.slice(0, -1);
  return isAccessory(parts.core) ? null : `${sku}x`;
}

/**
 * Finds the assembled or unassembled (RTA) version of `item` by its SKU, which several items may share. Null if `item`
 * already fits.
 */
export function versions(item: InventoryItem, assembled: boolean, items: Items): Items | null {
  const sku = versionSKU(item.sku, assembled);
  return sku === null ? null : withSKU(sku, items);
}

/**
 * Item to put on the quote: the assembled or unassembled (RTA) version of `item`. Null if the catalog has none or
 * several.
 */
export function quotedChoice(item: InventoryItem, assembled: boolean, items: Items): InventoryItem | null {
  return theOnly(versions(item, assembled, items) ?? [item]);
}

/**
 * Assembled or unassembled (RTA) version of an item, for display. Returns `item` itself if the catalog lacks that
 * version.
 */
export function quotedItem(item: InventoryItem, assembled: boolean, items: Items): InventoryItem {
  return quotedChoice(item, assembled, items) ?? item;
}

/**
 * Returns the unassembled (RTA) version of a picked item if possible. The list's setting decides later which version is
 * quoted.
 */
export function chosen(item: InventoryItem, items: Items): InventoryItem {
  const unassembled = quotedChoice(item, false, items);
  return unassembled && quotedChoice(unassembled, true, items) === item ? unassembled : item;
}

/**
 * Finds the same item in another product line. Null if the line doesn't have exactly one. An accessory that the line
 * lacks is returned unchanged.
 */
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

/** Message that explains why the catalog has no assembled cabinets at all. Null if it has some. */
export function noneAssembled(items: Items): string | null {
  return assembledOnes(items).exist ? null : NONE_ASSEMBLED;
}

export function missingVersionNote(sku: string, assembled: boolean, items: Items): readonly string[] {
  const why = assembled && noneAssembled(items);
  if (why) return [why, "Or switch the list to RTA."];
  const [missing, other] = assembled ? ["assembled", "RTA"] : ["RTA", "Assembled"];
  const advice = `Pick another item, leave the line out, or switch the list to ${other}.`;
  return [`The catalog has no ${missing} version of ${sku}.`, advice];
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
