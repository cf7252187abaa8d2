import type { InventoryItem } from "../catalog/models";
import { SearchIndex } from "../catalog/search";
import { skuCore, splitSKU } from "../catalog/sku";
import { groupedBy } from "../values/lists";
import { once, onceForEach } from "../values/once";
import { localizedStandardCompare, normalize, trim } from "../values/text";
import { activeBySKU } from "./itemVersions";
import { type Shape, shapeOf } from "./skuShape";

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
  readonly line: string;
}

type ItemsBySKU = ReadonlyMap<string, readonly InventoryItem[]>;

/** The active items that have a SKU, as lists are matched against them. Get it from `listCatalogOf`. */
export class ListCatalog {
  /** In the order of their SKUs, as are all lists of groups here. */
  readonly groups: readonly CatalogGroup[];
  readonly byCore: ReadonlyMap<string, readonly CatalogGroup[]>;
  /** By the whole SKU, normalized. */
  readonly byFull: ReadonlyMap<string, readonly FullEntry[]>;
  private readonly byFamily: ReadonlyMap<string, readonly CatalogGroup[]>;
  readonly lines: readonly string[];
  private readonly index = once(() => SearchIndex.of(this.groups.map(group => group.item)));

  constructor(readonly items: readonly InventoryItem[]) {
    const active = activeBySKU(items);
    this.groups = groupsOf(listedItems(active));
    this.byCore = groupedBy(this.groups, group => group.key);
    this.byFull = fullEntries(this.groups, active);
    this.byFamily = groupedBy(this.groups, group => group.family);
    this.lines = [...new Set(this.groups.map(group => group.line))].filter(Boolean).sort(localizedStandardCompare);
  }

  get search(): SearchIndex {
    return this.index();
  }

  /** Family by family. */
  inFamilies(families: readonly string[]): readonly CatalogGroup[] {
    return ([] as CatalogGroup[]).concat(...families.map(family => this.byFamily.get(family) ?? []));
  }
}

/** Made once for a list of items: a sync brings a new list, and with it a new catalog. */
export const listCatalogOf = onceForEach((items: readonly InventoryItem[]) => new ListCatalog(items));

export function groupFor(catalog: ListCatalog, item: InventoryItem): CatalogGroup | null {
  return catalog.byCore.get(normalize(skuCore(item.sku)))?.find(group => group.item === item) ?? null;
}

/** Offers only what a list can name: no assembled twin, and no item without a SKU. */
export function searchCatalogForList(
  items: readonly InventoryItem[],
  query: string,
  limit = 20,
): readonly InventoryItem[] {
  return listCatalogOf(items).search.search(query, limit);
}

function listedItems(active: ItemsBySKU): readonly InventoryItem[] {
  const isTwin = (sku: string) => sku.endsWith("x") && isListed(sku.slice(0, -1));
  const isListed = (sku: string) => active.has(sku) && trim(sku) !== "";
  return [...active.keys()]
    .filter(sku => isListed(sku) && !isTwin(sku))
    .sort(localizedStandardCompare)
    .flatMap(sku => (active.get(sku) ?? []).toSorted((left, right) => (left.id < right.id ? -1 : 1)));
}

function groupsOf(items: readonly InventoryItem[]): readonly CatalogGroup[] {
  let before: CatalogGroup | undefined;
  return items.map((item, order) => {
    const { core, line } = splitSKU(item.sku);
    // A cabinet's product lines follow each other, so its core is read once for all of them.
    const { key, family, dims, tail } = before?.core === core ? before : { key: normalize(core), ...shapeOf(core) };
    before = { item, core, key, line, family, dims, tail, order };
    return before;
  });
}

function fullEntries(groups: readonly CatalogGroup[], active: ItemsBySKU): ReadonlyMap<string, readonly FullEntry[]> {
  const entries = new Map<string, FullEntry[]>();
  const add = (key: string, entry: FullEntry) => entries.set(key, [...(entries.get(key) ?? []), entry]);
  for (const group of groups) {
    const { sku } = group.item;
    const key = normalize(sku);
    add(key, { group, assembled: splitSKU(sku).assembled, line: group.line });
    const twin = active.has(`${sku}x`) ? splitSKU(`${sku}x`) : null;
    if (twin?.assembled) add(`${key}x`, { group, assembled: true, line: twin.line });
  }
  return entries;
}
