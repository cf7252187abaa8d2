import { CatalogAssemblyFilter } from "../../core/catalog/catalogAssembly";
import { CatalogCategoryFilter } from "../../core/catalog/catalogCategory";
import { FilterCycle } from "../../core/catalog/filterCycle";
import { itemCopySummary } from "../../core/catalog/itemSummary";
import type { InventoryItem } from "../../core/catalog/models";
import type { Copy } from "../panel/copier";
import type { SearchedRecords } from "../panel/searchedRecords";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { PreferencesModel } from "../storage/preferencesModel";
import type { CatalogModel } from "./catalogModel";

/** How many results the panel shows. */
export const MOST_RESULTS = 100;

/** The search mode Items: what is typed there, found and selected. */
export class ItemsModel implements SearchedRecords {
  readonly filterCycles = { primary: true, secondary: true };
  results: readonly InventoryItem[] = [];
  /** As it was last read, which may be later than its result. */
  selected: InventoryItem | null = null;
  /** The person chose it in this search. Otherwise the best match is selected, whatever was selected before. */
  private isChosen = false;
  private text = "";

  constructor(
    private readonly catalog: CatalogModel,
    private readonly preferences: PreferencesModel,
    private readonly connection: ConnectionModel,
    private readonly copy: Copy,
    private readonly notify: () => void,
  ) {}

  get query(): string {
    return this.text;
  }

  set query(text: string) {
    if (!continues(text, this.text)) this.isChosen = false;
    this.text = text;
    this.updateResults();
    this.notify();
  }

  /** Searches again. What the person chose stays selected while it is found. */
  updateResults(): void {
    const { catalogAssembly, catalogCategory } = this.preferences.current;
    this.results = this.catalog.index.search(this.text, MOST_RESULTS, catalogAssembly, catalogCategory);
    const chosen = this.isChosen ? this.results.find(item => item.id === this.selected?.id) : undefined;
    const selected = chosen ?? this.results[0];
    this.isChosen = chosen !== undefined;
    this.selected = selected ? this.catalog.preferredDetail(selected) : null;
  }

  selectItemByID(id: unknown): void {
    const item = this.results.find(result => result.id === id);
    if (item) this.select(item);
  }

  moveSelection(rows: number): void {
    const row = this.results.findIndex(item => item.id === this.selected?.id) + rows;
    const item = this.results[Math.max(0, Math.min(row, this.results.length - 1))];
    if (item) this.select(item);
  }

  cycleFilter(isSecondary: boolean, offset: -1 | 1): void {
    const { catalogAssembly, catalogCategory } = this.preferences.current;
    this.preferences.change(
      isSecondary
        ? { catalogAssembly: FilterCycle.step(CatalogAssemblyFilter.all, catalogAssembly, offset) ?? "all" }
        : { catalogCategory: FilterCycle.step(CatalogCategoryFilter.all, catalogCategory, offset) ?? "all" },
    );
  }

  showAllItems(): void {
    this.preferences.change({ catalogAssembly: "all", catalogCategory: "all" });
  }

  copySelection(): void {
    this.copy(this.selected?.invoiceDescription ?? "", "Description");
  }

  copyIdentifier(): void {
    this.copy(this.selected?.sku ?? "", "SKU");
  }

  copyAll(): void {
    const { catalog, connection, preferences, selected } = this;
    if (!selected) return;
    const summary = itemCopySummary(
      selected,
      connection.currency,
      connection.pricePrecision,
      preferences.current.basis,
      catalog.availableForSale(selected),
      catalog.unassembledStockItem(selected),
    );
    this.copy(summary, "Item details");
  }

  private select(item: InventoryItem): void {
    this.isChosen = true;
    this.selected = this.catalog.preferredDetail(item);
    this.notify();
  }
}

/** A letter more or less narrows the same search. Any other text begins a new one. */
function continues(text: string, before: string): boolean {
  return before !== "" && (text.startsWith(before) || text === before.slice(0, -1));
}
