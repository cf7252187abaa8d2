import { CatalogAssemblyFilter } from "../../core/catalog/catalogAssembly";
import { CatalogCategoryFilter } from "../../core/catalog/catalogCategory";
import { FilterCycle } from "../../core/catalog/filterCycle";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { itemCopySummary } from "../../core/catalog/itemSummary";
import { lineLabel } from "../../core/quote/quoteLine";
import { ZohoRegion } from "../../core/zoho/region";
import { Task } from "../http/runtime";
import type { Copy } from "../panel/copier";
import {
  MOST_RESULTS,
  type SearchedRecords,
  type SearchPlace,
  type Sieve,
  selectedOf,
  sieve,
  stepped,
  withHeld,
} from "../panel/searchedRecords";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { AppPlatform } from "../shell/platform";
import type { PreferencesModel } from "../storage/preferencesModel";
import type { CatalogModel } from "./catalogModel";
import type { CatalogSync } from "./catalogSync";
import type { ItemRefresh } from "./itemReads/itemRefresh";

interface ItemsSurroundings {
  readonly catalog: CatalogModel;
  readonly catalogSync: CatalogSync;
  readonly itemRefresh: ItemRefresh;
  readonly connection: ConnectionModel;
  readonly preferences: PreferencesModel;
  readonly platform: AppPlatform;
  readonly copy: Copy;
}

/** The search mode Items: what is typed there, found and selected. */
export class ItemsModel implements SearchedRecords {
  readonly filterCycles = { primary: true, secondary: true };
  readonly needsAccess = false;
  results: readonly InventoryItem[] = [];
  filteredOut: InventoryItem | null = null;
  isAllFilteredOut = false;
  sieve: Sieve | null = null;
  private selectedResult: InventoryItem | null = null;
  sought = 0;
  /** Where the selected item was before the last sync. */
  private gap = 0;
  private isShown = false;
  private text = "";
  /** Listed first, whatever the filters say, until something else is typed. */
  private pinnedItemID: string | null = null;
  /** Selected once the catalog has it, unless another one is by then. */
  private awaitedID: string | null = null;

  constructor(
    private readonly surroundings: ItemsSurroundings,
    private readonly notify: () => void,
  ) {}

  get query(): string {
    return this.text;
  }

  set query(text: string) {
    if (text !== this.text) this.search(text);
  }

  /** As it was last read, which may be later than its result. */
  get selected(): InventoryItem | null {
    return this.selectedResult && this.surroundings.catalog.preferredDetail(this.selectedResult);
  }

  get selectedID(): string | null {
    return this.selectedResult?.id ?? null;
  }

  /** Its filters are the preferences'. */
  get place(): SearchPlace {
    return { query: this.text, status: "", selectedID: this.selectedID ?? this.awaitedID };
  }

  goBackTo({ query, selectedID }: SearchPlace): void {
    this.text = query;
    this.awaitedID = selectedID;
  }

  get isRefreshing(): boolean {
    return this.surroundings.itemRefresh.isRefreshing;
  }

  get isRenewed(): boolean {
    return this.surroundings.itemRefresh.isRenewed;
  }

  get canSync(): boolean {
    return this.surroundings.catalogSync.canSync;
  }

  get isSyncing(): boolean {
    return this.surroundings.catalogSync.isSyncing;
  }

  get areComing(): boolean {
    const { catalog, catalogSync } = this.surroundings;
    return !catalog.hasCatalog && (catalogSync.isLoading || catalogSync.isSyncing);
  }

  get notice(): string | null {
    return this.surroundings.catalogSync.notice;
  }

  /** The selected item's page in Zoho. The demo's items have none. */
  get zohoAddress(): string | null {
    return this.addressOf(this.selected);
  }

  shown(): void {
    this.isShown = true;
    this.surroundings.catalogSync.syncIfStale();
    this.readSelected();
  }

  hidden(): void {
    this.isShown = false;
    this.surroundings.itemRefresh.cancel();
  }

  search(text: string): void {
    this.text = text;
    this.pinnedItemID = null;
    this.updateResults(null);
    this.notify();
  }

  sync(): void {
    this.surroundings.catalogSync.sync();
  }

  /** A panel may stay open for days. */
  refreshVisible(): void {
    if (this.isShown) this.surroundings.catalogSync.keepFresh();
    this.readSelected();
  }

  refreshSelected(): void {
    if (this.selected) this.surroundings.itemRefresh.refreshDetail(this.selected, true);
  }

  /** What was being read belongs to the catalog before. */
  catalogReplaced(): void {
    this.surroundings.itemRefresh.reset();
    this.updateResults(this.selectedID ?? this.awaitedID, { isUnasked: this.results.length > 0 });
    this.readSelected();
  }

  /** Searches again. The item of that ID is selected if it is listed. */
  updateResults(id = this.selectedID, when: Parameters<typeof selectedOf>[2] = {}): void {
    if (!when.isUnasked) this.sought += 1;
    const { catalog, preferences } = this.surroundings;
    const { catalogAssembly, catalogCategory } = preferences.current;
    this.sieve = sieve(this.sieve, `${catalogCategory} ${catalogAssembly}`, this.text);
    const { index } = catalog.current;
    const found = index.search(this.text, MOST_RESULTS, catalogAssembly, catalogCategory);
    const pinned = this.pinnedItemID === null ? null : catalog.lineItemFor(this.pinnedItemID, "");
    this.pinnedItemID = pinned?.id ?? null;
    const listed = pinned ? [pinned, ...found.filter(item => item.id !== pinned.id)] : found;
    const held = when.isUnasked && this.selectedID !== null ? catalog.lineItemFor(this.selectedID, "") : null;
    const place = this.results.findIndex(each => each.id === this.selectedID);
    if (!when.isUnasked || place >= 0) this.gap = Math.max(place, 0);
    this.results = withHeld(listed, held, this.results);
    this.filteredOut = pinned ? null : index.filteredOut(this.text, catalogAssembly, catalogCategory);
    this.isAllFilteredOut = this.results.length === 0 && index.hides(this.text, catalogAssembly, catalogCategory);
    const item = selectedOf(this, id, when);
    if (item && item.id === this.selectedID) this.selectedResult = item;
    else this.select(item);
  }

  /** Searches for an item that was met elsewhere, and selects it. */
  reveal(item: InventoryItem): void {
    this.text = lineLabel(item);
    this.pinnedItemID = item.id;
    this.updateResults();
    this.selectItemByID(item.id);
  }

  selectItemByID(id: unknown): void {
    const item = this.results.find(result => result.id === id);
    if (item) this.choose(item);
  }

  moveSelection(rows: number): void {
    const item = stepped(this.results, this.selectedID, rows, this.gap);
    if (item) this.choose(item);
  }

  cycleFilter(isSecondary: boolean, offset: -1 | 1): void {
    const { preferences } = this.surroundings;
    const { catalogAssembly, catalogCategory } = preferences.current;
    preferences.change(
      isSecondary
        ? { catalogAssembly: FilterCycle.step(CatalogAssemblyFilter.all, catalogAssembly, offset) ?? "all" }
        : { catalogCategory: FilterCycle.step(CatalogCategoryFilter.all, catalogCategory, offset) ?? "all" },
    );
  }

  showAll(): void {
    this.surroundings.preferences.change({ catalogAssembly: "all", catalogCategory: "all" });
    this.updateResults(null);
    this.notify();
  }

  copySelection(): void {
    this.surroundings.copy(this.selected?.invoiceDescription ?? null, "Description");
  }

  copyIdentifier(): void {
    this.surroundings.copy(this.selected?.sku ?? null, "SKU");
  }

  copyAll(): void {
    const { catalog, connection, preferences, copy } = this.surroundings;
    const { selected } = this;
    const summary =
      selected &&
      itemCopySummary(
        selected,
        connection.currency,
        connection.pricePrecision,
        preferences.current.basis,
        catalog.availableForSale(selected),
        catalog.unassembledStockItem(selected),
      );
    copy(summary, "Item details");
  }

  openSelectedInZoho(): void {
    this.openInZoho(this.selected);
  }

  openInZoho(item: InventoryItem | null): void {
    const address = this.addressOf(item);
    if (address) new Task(() => this.surroundings.platform.openURL(address));
  }

  private addressOf(item: InventoryItem | null): string | null {
    const { zoho } = this.surroundings.connection;
    return zoho && item && ZohoRegion.itemURL(zoho.region, zoho.organizationID, item);
  }

  /** To choose the selected item once more tries again a read that failed, and leaves alone one under way. */
  private choose(item: InventoryItem): void {
    this.sought += 1;
    if (item.id !== this.selectedID || !this.isRefreshing) this.select(item);
    this.notify();
  }

  private select(item: InventoryItem | null): void {
    this.selectedResult = item;
    this.awaitedID = null;
    this.surroundings.itemRefresh.reset();
    this.readSelected();
  }

  private readSelected(): void {
    if (this.isShown && this.selected) this.surroundings.itemRefresh.refreshDetail(this.selected, false);
  }
}
