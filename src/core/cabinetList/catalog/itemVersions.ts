import { type InventoryItem, itemIsActive } from "../../catalog/inventoryItem";
import { isAccessory, splitSKU } from "../../catalog/sku";
import { forEachInSteps, Prepared, type Steps } from "../../http/steps";
import { QuoteAssemblyMode } from "../../quote/assemblyMode";
import { fileUnder, theOnly } from "../../values/lists";
import { onceForEach } from "../../values/once";

type Items = readonly InventoryItem[];
export type ItemsBySKU = ReadonlyMap<string, Items>;

export const DUPLICATE_SKU_NOTE = "More than one catalog item has this SKU. Pick the right one.";

/** Kept, since a review asks for the twins of all its candidates each time that it is drawn. */
export const activeBySKU = onceForEach((items: Items) => new Prepared(filingActive(items)));

/** The SKU of the wanted version. Null where this is it already, or where assembly makes no difference. */
export function versionSKU(sku: string, assembled: boolean): string | null {
  const parts = splitSKU(sku);
  if (parts.line === "") return QuoteAssemblyMode.replacementSKU(assembled ? "assembled" : "unassembled", sku);
  if (parts.assembled === assembled) return null;
  if (!assembled) return sku.slice(0, -1);
  return isAccessory(parts.core) ? null : `${sku}x`;
}

/** The items that are the wanted version of this one: perhaps none, or several. Null where there is none to look for. */
export function versions(item: InventoryItem, assembled: boolean, items: Items): Items | null {
  const sku = versionSKU(item.sku, assembled);
  return sku === null ? null : withSKU(sku, items);
}

/** What goes on the quote for an item. Null where its twin is missing, or there are several. */
export function quotedChoice(item: InventoryItem, assembled: boolean, items: Items): InventoryItem | null {
  return theOnly(versions(item, assembled, items) ?? [item]);
}

/** What is shown and priced for an item. */
export function quotedItem(item: InventoryItem, assembled: boolean, items: Items): InventoryItem {
  return quotedChoice(item, assembled, items) ?? item;
}

/** A pick is held as its RTA twin, where that leads back to it: then the list's assembly alone decides the version. */
export function chosen(item: InventoryItem, items: Items): InventoryItem {
  const unassembled = quotedChoice(item, false, items);
  return unassembled && quotedChoice(unassembled, true, items) === item ? unassembled : item;
}

/** The same cabinet in another product line, or null. An accessory that the line lacks stays as it is. */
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

/** Why nothing has an assembled version: the setting leaves all of them out. Null where that isn't the cause. */
export function noneAssembled(items: Items): string | null {
  return assembledOnes(items).exist ? null : NONE_ASSEMBLED;
}

export function missingVersionNote(sku: string, assembled: boolean, items: Items): string {
  const why = assembled && noneAssembled(items);
  if (why) return `${why} Or switch the list to RTA.`;
  const [missing, other] = assembled ? ["assembled", "RTA"] : ["RTA", "Assembled"];
  return `The catalog has no ${missing} version of ${sku}. Pick another item, leave the line out, or switch the list to ${other}.`;
}

/** The active ones. */
export function withSKU(sku: string, items: Items): Items {
  return activeBySKU(items).result.get(sku) ?? [];
}

function* filingActive(items: Items): Steps<ItemsBySKU> {
  const bySKU = new Map<string, InventoryItem[]>();
  yield* forEachInSteps(items, item => {
    if (itemIsActive(item)) fileUnder(bySKU, item.sku, item);
  });
  return bySKU;
}
