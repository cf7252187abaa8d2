import type { InventoryItem } from "../../catalog/inventoryItem";
import { compareItems, SearchIndex } from "../../catalog/search";
import { skuCore, splitSKU } from "../../catalog/sku";
import { forEachInSteps, Prepared, type Steps, sortedInSteps } from "../../http/steps";
import { type Shape, shapeOf } from "../../language/skuShape";
import { fileUnder } from "../../values/lists";
import { onceForEach, onceForText } from "../../values/once";
import { localizedStandardCompare, normalize, trim } from "../../values/text";
import { type ItemNames, readingNames } from "./itemNames";
import { activeBySKU, type ItemsBySKU } from "./itemVersions";

/** An item as a list can name it. An RTA cabinet stands for its assembled twin too. */
export interface CatalogGroup extends Shape {
  readonly item: InventoryItem;
  readonly core: string;
  /** The core, normalized. */
  readonly key: string;
  /** Empty without a product line. */
  readonly line: string;
  /** Its place in the catalog's `groups`. */
  readonly order: number;
}

/** What a whole SKU stands for. */
export interface FullEntry {
  readonly group: CatalogGroup;
  readonly assembled: boolean;
}

/** The active items that have a SKU, as lists are matched against them. All its lists are in the order of the SKUs. */
export interface ListCatalog {
  readonly groups: readonly CatalogGroup[];
  readonly byCore: ReadonlyMap<string, readonly CatalogGroup[]>;
  /** By the whole SKU, normalized. */
  readonly byFull: ReadonlyMap<string, readonly FullEntry[]>;
  readonly byFamily: ReadonlyMap<string, readonly CatalogGroup[]>;
  readonly lines: readonly string[];
  /** A list of plain SKUs needs neither of these. */
  readonly search: Prepared<SearchIndex>;
  readonly names: Prepared<ItemNames>;
}

const catalogFor = onceForEach((items: readonly InventoryItem[]) => new Prepared(building(items)));

/** Made once for a list of items: a sync brings a new list, and with it a new catalog. */
export function listCatalogOf(items: readonly InventoryItem[]): ListCatalog {
  return catalogFor(items).result;
}

/** All that the first match against these items would have to do first. With a company's it takes too long for a turn. */
export function* preparingListCatalog(items: readonly InventoryItem[]): Steps<void> {
  const { names, search } = yield* catalogFor(items).preparing();
  yield* names.preparing();
  yield* search.preparing();
}

/** Family by family. */
export function inFamilies(catalog: ListCatalog, families: readonly string[]): readonly CatalogGroup[] {
  return families.flatMap(family => catalog.byFamily.get(family) ?? []);
}

export function groupFor(catalog: ListCatalog, item: InventoryItem): CatalogGroup | null {
  return catalog.byCore.get(normalize(skuCore(item.sku)))?.find(group => group.item === item) ?? null;
}

/** Offers only what a list can name: no assembled twin, and no item without a SKU. */
export function searchCatalogForList(
  items: readonly InventoryItem[],
  query: string,
  limit = 20,
): readonly InventoryItem[] {
  return listCatalogOf(items).search.result.search(query, limit);
}

function* building(items: readonly InventoryItem[]): Steps<ListCatalog> {
  const active = yield* activeBySKU(items).preparing();
  const [groups, lines]: [CatalogGroup[], Set<string>] = [[], new Set()];
  const [byCore, byFamily] = [new Map<string, CatalogGroup[]>(), new Map<string, CatalogGroup[]>()];
  const byFull = new Map<string, FullEntry[]>();
  const listed = yield* listing(active);
  const read = onceForText((core: string) => ({ key: normalize(core), ...shapeOf(core) }));
  yield* forEachInSteps(listed, item => {
    const { core, line, assembled } = splitSKU(item.sku);
    const group = { item, core, line, ...read(core), order: groups.length };
    groups.push(group);
    fileUnder(byCore, group.key, group);
    fileUnder(byFamily, group.family, group);
    const whole = group.key + line.toLowerCase() + (assembled ? "x" : "");
    fileUnder(byFull, whole, { group, assembled });
    if (line === "") return;
    lines.add(line);
    if (active.has(`${item.sku}x`)) fileUnder(byFull, `${whole}x`, { group, assembled: true });
  });
  const [search, names] = [new Prepared(indexing(listed)), new Prepared(readingNames(groups))];
  return { groups, byCore, byFull, byFamily, lines: [...lines].sort(localizedStandardCompare), search, names };
}

function* listing(active: ItemsBySKU): Steps<readonly InventoryItem[]> {
  const listed: InventoryItem[] = [];
  yield* forEachInSteps(active, ([sku, items]) => {
    const isTwin = sku.endsWith("x") && active.has(sku.slice(0, -1));
    if (trim(sku) !== "" && !isTwin) listed.push(...items);
  });
  return yield* sortedInSteps(listed, compareItems);
}

function* indexing(items: readonly InventoryItem[]): Steps<SearchIndex> {
  const index = yield* SearchIndex.buildingInOrder(items);
  yield* index.filtering("all", "all");
  return index;
}
