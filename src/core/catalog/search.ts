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
  /** What the filters of the latest search let through. */
  private filtered: FilteredItems | null = null;

  /** The entries are in the order in which equally good matches are listed. */
  private constructor(
    private readonly entries: readonly Entry[],
    private readonly skus: Lines,
  ) {}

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
    const sorted = yield* sortedInSteps(entries, (left, right) => compareItems(left.item, right.item));
    return new SearchIndex(sorted, yield* Lines.building(sorted, ({ sku }) => sku));
  }

  /** Of items that are in that order already. */
  static *buildingInOrder(items: readonly InventoryItem[]): Steps<SearchIndex> {
    const entries: Entry[] = [];
    yield* forEachInSteps(items, item => entries.push(newEntry(item)));
    return new SearchIndex(entries, yield* Lines.building(entries, ({ sku }) => sku));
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
    return atOnce(this.filtering(assembly, category)).search(query, limit);
  }

  /** The item whose SKU was typed, where only the filters keep it from being found. */
  filteredOut(query: string, assembly: CatalogAssemblyFilter, category: CatalogCategoryFilter): InventoryItem | null {
    const whole = normalize(query);
    if (whole === "" || (assembly === "all" && category === "all")) return null;
    const places = this.skus.having([`\n${whole}\n`], Number.POSITIVE_INFINITY);
    const named = places.flatMap(place => this.entries[place] ?? []).filter(({ canBeFound }) => canBeFound);
    if (named.some(entry => letsThrough(entry, assembly, category))) return null;
    return named.find(isWritten(query))?.item ?? named[0]?.item ?? null;
  }

  /** Whether a search without filters would find anything. */
  finds(query: string): boolean {
    const words = splitWhitespace(query).map(normalize);
    return this.entries.some(({ canBeFound, text }) => canBeFound && words.every(word => text.includes(word)));
  }

  /** What the first search with these filters would have to do first. */
  *filtering(assembly: CatalogAssemblyFilter, category: CatalogCategoryFilter): Steps<SearchedEntries> {
    if (this.filtered?.assembly !== assembly || this.filtered.category !== category) {
      const shown: Entry[] = [];
      yield* forEachInSteps(this.entries, entry => {
        if (entry.canBeFound && letsThrough(entry, assembly, category)) shown.push(entry);
      });
      const entries = yield* SearchedEntries.building(shown);
      this.filtered = { assembly, category, entries };
    }
    return this.filtered.entries;
  }

  /** One record for each ID, in the place of its first. The last one counts. */
  static merge(regular: readonly InventoryItem[], composite: readonly InventoryItem[]): readonly InventoryItem[] {
    return [...new Map([...regular, ...composite].map(item => [item.id, item])).values()];
  }
}

interface FilteredItems {
  readonly assembly: CatalogAssemblyFilter;
  readonly category: CatalogCategoryFilter;
  readonly entries: SearchedEntries;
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
    const words = [...new Set(splitWhitespace(query).map(normalize))];
    const matches = this.at(this.texts.having(words, limit));
    // Where there are fewer than asked for, only these have to be looked at again.
    const ranked = matches.length < limit ? atOnce(SearchedEntries.building(matches)) : this;
    return ranked.bestFirst(query, words, limit).map(({ item }) => item);
  }

  private bestFirst(query: string, words: readonly string[], limit: number): readonly Entry[] {
    const whole = normalize(query);
    const ranks: readonly [Lines, readonly string[]][] = [
      [this.skus, [`\n${whole}`]],
      [this.skus, [whole]],
      [this.names, [`\n${whole}`]],
      [this.texts, words],
    ];
    const named = whole === "" ? [] : this.at(this.skus.having([`\n${whole}\n`], limit));
    const found = new Set([...named.filter(isWritten(query)), ...named]);
    for (const [lines, parts] of whole === "" ? ranks.slice(-1) : ranks) {
      if (found.size < limit) for (const entry of this.at(lines.having(parts, limit))) found.add(entry);
    }
    return [...found].slice(0, limit);
  }

  private at(places: readonly number[]): readonly Entry[] {
    return places.flatMap(place => this.entries[place] ?? []);
  }
}

/** Whether the SKU is the text also by its signs. */
function isWritten(query: string): (entry: Entry) => boolean {
  return ({ item }) => sameFolded(trim(item.sku), trim(query));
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
