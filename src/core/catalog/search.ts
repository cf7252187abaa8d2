import { atOnce, forEachInSteps, type Steps, sortedInSteps } from "../http/steps";
import { Lines } from "../values/lines";
import { localizedStandardCompare, normalize, sameFolded, splitWhitespace, trim } from "../values/text";
import { type CatalogAssembly, CatalogAssemblyFilter } from "./catalogAssembly";
import { CatalogCategory, CatalogCategoryFilter } from "./catalogCategory";
import { type InventoryItem, itemIsActive } from "./inventoryItem";

interface Entry {
  readonly item: InventoryItem;
  readonly canBeFound: boolean;
  readonly assembly: CatalogAssembly;
  readonly category: CatalogCategory;
  readonly sku: string;
  readonly name: string;
  /** The SKU, the name and the description. */
  readonly text: string;
}

/** The catalog's one search. What takes time is done beforehand, so that a letter typed costs little. */
export class SearchIndex {
  /** By the filters of the latest search. */
  private filtered: FilteredItems | null = null;

  /** The entries are in the order in which equally good matches are listed. */
  private constructor(private readonly entries: readonly Entry[]) {}

  /** Of items whose texts are as they were, the folded ones and the order are taken over from the index before. */
  static *building(items: readonly InventoryItem[], before?: SearchIndex): Steps<SearchIndex> {
    const fresh = new Map<string, InventoryItem>();
    const entries: Entry[] = [];
    yield* forEachInSteps(items, item => fresh.set(item.id, item));
    yield* forEachInSteps(before?.entries ?? [], entry => {
      const item = fresh.get(entry.item.id);
      if (!item || !(item === entry.item || sameTexts(item, entry.item))) return;
      fresh.delete(item.id);
      entries.push(item === entry.item ? entry : { ...entry, item });
    });
    yield* forEachInSteps(fresh.values(), item => entries.push(newEntry(item)));
    return new SearchIndex(yield* sortedInSteps(entries, (left, right) => compareItems(left.item, right.item)));
  }

  /** Of items that are in that order already. */
  static *buildingInOrder(items: readonly InventoryItem[]): Steps<SearchIndex> {
    const entries: Entry[] = [];
    yield* forEachInSteps(items, item => entries.push(newEntry(item)));
    return new SearchIndex(entries);
  }

  static of(items: readonly InventoryItem[], before?: SearchIndex): SearchIndex {
    return atOnce(SearchIndex.building(items, before));
  }

  /** Every item, found or not. An index is made of them much faster in this order. */
  get searchOrder(): readonly InventoryItem[] {
    return this.entries.map(({ item }) => item);
  }

  /** The items that have one of these SKUs, however it is written, by the normalized SKU. */
  itemsBySKU(skus: readonly string[]): ReadonlyMap<string, readonly InventoryItem[]> {
    const found = new Map<string, InventoryItem[]>(skus.map(sku => [normalize(sku), []]));
    found.delete("");
    for (const { sku, item } of this.entries) found.get(sku)?.push(item);
    return found;
  }

  /** Gives the best matches first. Case, accents, spaces and signs don't count, but between SKUs that differ in them alone. */
  search(
    query: string,
    limit = 100,
    assembly: CatalogAssemblyFilter = "all",
    category: CatalogCategoryFilter = "all",
  ): readonly InventoryItem[] {
    return atOnce(this.filtering(assembly, category)).shown.search(query, limit);
  }

  /** The item whose SKU was typed, where only the filters keep it from being found. */
  filteredOut(query: string, assembly: CatalogAssemblyFilter, category: CatalogCategoryFilter): InventoryItem | null {
    const { shown, hidden } = atOnce(this.filtering(assembly, category));
    const [named] = hidden.named(query);
    return named && shown.named(query).length === 0 ? named.item : null;
  }

  /** Whether the filters keep anything from being found. */
  hides(query: string, assembly: CatalogAssemblyFilter, category: CatalogCategoryFilter): boolean {
    return atOnce(this.filtering(assembly, category)).hidden.matches(query, 1).length > 0;
  }

  /** What the first search with these filters would have to do first. */
  *filtering(assembly: CatalogAssemblyFilter, category: CatalogCategoryFilter): Steps<FilteredItems> {
    if (this.filtered?.assembly !== assembly || this.filtered.category !== category) {
      const [shown, hidden]: [Entry[], Entry[]] = [[], []];
      yield* forEachInSteps(this.entries, entry => {
        if (entry.canBeFound) (letsThrough(entry, assembly, category) ? shown : hidden).push(entry);
      });
      this.filtered = {
        assembly,
        category,
        shown: yield* SearchedEntries.building(shown),
        hidden: yield* SearchedEntries.building(hidden),
      };
    }
    return this.filtered;
  }

  /** One record for each ID, in the place of its first. The last one counts. */
  static merge(regular: readonly InventoryItem[], composite: readonly InventoryItem[]): readonly InventoryItem[] {
    return [...new Map([...regular, ...composite].map(item => [item.id, item])).values()];
  }
}

interface FilteredItems {
  readonly assembly: CatalogAssemblyFilter;
  readonly category: CatalogCategoryFilter;
  readonly shown: SearchedEntries;
  readonly hidden: SearchedEntries;
}

class SearchedEntries {
  private constructor(
    private readonly entries: readonly Entry[],
    private readonly skus: Lines,
    private readonly names: Lines,
    private readonly texts: Lines,
  ) {}

  static *building(entries: readonly Entry[]): Steps<SearchedEntries> {
    const skus = yield* Lines.building(entries, entry => entry.sku);
    const names = yield* Lines.building(entries, entry => entry.name);
    return new SearchedEntries(entries, skus, names, yield* Lines.building(entries, entry => entry.text));
  }

  search(query: string, limit: number): readonly InventoryItem[] {
    const matches = this.matches(query, limit);
    const found = new Set([...this.among(matches, limit).bestFirst(query, limit), ...matches]);
    return Array.from(found, ({ item }) => item).slice(0, limit);
  }

  /** The first that have all the words. */
  matches(query: string, limit: number): readonly Entry[] {
    const words = new Set(splitWhitespace(query).map(normalize));
    return this.at(this.texts.having([...words], limit));
  }

  /** Those that have the text as their SKU, first of all with its signs. */
  named(query: string): readonly Entry[] {
    const whole = normalize(query);
    const named = whole === "" ? [] : this.at(this.skus.having([`\n${whole}\n`], Number.POSITIVE_INFINITY));
    return [...named.filter(({ item }) => sameFolded(trim(item.sku), trim(query))), ...named];
  }

  /** Those that have the text as their SKU, at its start, inside it, and at the start of their name. */
  private bestFirst(query: string, limit: number): readonly Entry[] {
    const whole = normalize(query);
    if (whole === "") return [];
    const inside = this.at(this.skus.having([whole], limit));
    const likely = this.among(inside, limit);
    const best = [...likely.named(query), ...likely.at(likely.skus.having([`\n${whole}`], limit)), ...inside];
    return inside.length < limit ? [...best, ...this.at(this.names.having([`\n${whole}`], limit))] : best;
  }

  /** Where there are fewer matches than asked for, only these have to be looked at again. */
  private among(matches: readonly Entry[], limit: number): SearchedEntries {
    return matches.length < limit ? atOnce(SearchedEntries.building(matches)) : this;
  }

  private at(places: readonly number[]): readonly Entry[] {
    return places.flatMap(place => this.entries[place] ?? []);
  }
}

function letsThrough(entry: Entry, assembly: CatalogAssemblyFilter, category: CatalogCategoryFilter): boolean {
  return (
    CatalogAssemblyFilter.includes(assembly, entry.assembly) && CatalogCategoryFilter.includes(category, entry.category)
  );
}

function sameTexts(left: InventoryItem, right: InventoryItem): boolean {
  return (
    left.sku === right.sku &&
    left.name === right.name &&
    left.invoiceDescription === right.invoiceDescription &&
    left.status === right.status
  );
}

function newEntry(item: InventoryItem): Entry {
  const [sku, name, description] = [normalize(item.sku), normalize(item.name), normalize(item.invoiceDescription)];
  return {
    item,
    canBeFound: itemIsActive(item) && !CatalogCategory.isHiddenFromBrowsing(item.sku),
    assembly: CatalogAssemblyFilter.assemblyIn(item.sku),
    category: CatalogCategory.of(item.sku),
    sku,
    name,
    text: [sku, name, description].join(""), // with + it would be a chain of pieces, which takes more memory
  };
}

/** By SKU, or by name where there is none. */
export function compareItems(left: InventoryItem, right: InventoryItem): number {
  return localizedStandardCompare(left.sku || left.name, right.sku || right.name) || (left.id < right.id ? -1 : 1);
}
