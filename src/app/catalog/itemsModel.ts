/*
 * Holds the state of Items mode and connects the general record search to the catalog, the filters
 * and the reads of single items. A search asks finding() for results, the base class keeps the
 * chosen record, and `selected` looks up the preferred detail of that record whenever it is read.
 * Showing the panel or replacing the catalog leads to readSelected(), which requests the item's
 * details only while the panel is shown. Filters live in the preferences, so stepping them changes
 * those instead of a field here.
 */
import { CatalogAssemblyFilter } from "../../core/catalog/catalogAssembly";
import { CatalogCategoryFilter } from "../../core/catalog/catalogCategory";
import { FilterCycle } from "../../core/catalog/filterCycle";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { itemCopySummary } from "../../core/catalog/itemSummary";
import { usualVersion, versionsInOrder } from "../../core/catalog/lineSearch";
import { lineLabel } from "../../core/quote/quoteLine";
import { ZohoRegion } from "../../core/zoho/region";
import { Task } from "../http/runtime";
import { type Copier, copyWhole } from "../panel/copier";
import { type Finding, REFRESH_AFTER, RecordSearch } from "../panel/recordSearch";
import { MOST_RESULTS, type SearchedRecords } from "../panel/searchedRecords";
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
  readonly copy: Copier;
  /**
   * A function rather than a list, so that each search can take the SKUs on the quote at that
   * moment.
   */
  readonly quotedSKUs: () => readonly string[];
}

/** Items mode of the search: the query, the results and the selected item. Filters are stored in the preferences. */
export class ItemsModel extends RecordSearch<InventoryItem> implements SearchedRecords {
  readonly filterCycles = { primary: true, secondary: true };
  readonly needsAccess = false;
  /**
   * SKUs on the quote when the search text was typed. Not updated afterwards, so that results don't move when the user
   * adds an item.
   */
  private quoted: readonly string[] = [];

  constructor(
    private readonly surroundings: ItemsSurroundings,
    notify: () => void,
  ) {
    super(notify);
  }

  /**
   * The chosen record stays as the search found it. Looking up its detail on each access lets a
   * newer read show without another search.
   */
  override get selected(): InventoryItem | null {
    return this.chosen && this.surroundings.catalog.preferredDetail(this.chosen);
  }

  get isRefreshing(): boolean {
    return this.surroundings.itemRefresh.isRefreshing;
  }

  get isRenewed(): boolean {
    return this.surroundings.itemRefresh.isRenewed;
  }

  /**
   * True only before there is a catalog. A sync that renews an existing catalog doesn't count,
   * because its items can already be listed.
   */
  get areComing(): boolean {
    const { catalog, catalogSync } = this.surroundings;
    return !catalog.hasCatalog && (catalogSync.isLoading || catalogSync.isSyncing);
  }

  /** URL of the selected item in Zoho. Null if no item is selected, and in the demo. */
  get zohoAddress(): string | null {
    return this.addressOf(this.selected);
  }

  /**
   * The SKUs have to be stored before the base class searches, because finding() orders versions
   * of an item by them.
   */
  override search(text: string): void {
    this.quoted = this.surroundings.quotedSKUs();
    super.search(text);
  }

  /**
   * The flag must be set first, or readSelected() would do nothing.
   */
  shown(): void {
    this.isShown = true;
    this.surroundings.catalogSync.syncIfStale();
    this.readSelected();
  }

  hidden(): void {
    this.isShown = false;
    this.surroundings.itemRefresh.cancel();
  }

  /**
   * Syncs the catalog and reads the selected item again if they are old. Called every 30 s, because the panel may stay
   * open for days.
   */
  refreshVisible(): void {
    // Only the sync needs this check, because readSelected() makes its own.
    if (this.isShown) this.surroundings.catalogSync.keepFresh();
    this.readSelected(REFRESH_AFTER);
  }

  /**
   * Refreshes on request, whether or not the panel is marked as shown. Passes true where the
   * automatic reads in readSelected() pass false, and gives no age limit.
   */
  refreshSelected(): void {
    if (this.selected) this.surroundings.itemRefresh.refreshDetail(this.selected, true);
  }

  /**
   * Called after the catalog has changed. The search has to run before the chosen record is
   * exchanged, because the new record is taken from the results by its ID. If the results don't
   * list the item, the old record stays chosen. The read comes last so that it uses the new
   * record.
   */
  catalogReplaced(): void {
    this.surroundings.itemRefresh.catalogReplaced();
    this.searchAgain();
    if (this.chosen) this.chosen = this.results.find(({ id }) => id === this.selectedID) ?? this.chosen;
    this.readSelected();
  }

  /** Shows an item that the user opened from another part of the app, by searching for it and selecting it. */
  reveal(item: InventoryItem): void {
    // Sets the text directly instead of calling search(), so the SKUs noted for the last typed
    // search stay in use. `revealed` must be set before the results are updated, because finding()
    // puts that item first.
    this.text = lineLabel(item);
    this.revealed = item;
    this.updateResults(item.id);
  }

  cycleFilter(isSecondary: boolean, offset: -1 | 1): void {
    const { preferences } = this.surroundings;
    const { catalogAssembly, catalogCategory } = preferences.current;
    // Passes only the filter that was stepped, so the other keeps its value. Falls back to "all"
    // if the cycle gives no next value.
    preferences.change(
      isSecondary
        ? { catalogAssembly: FilterCycle.step(CatalogAssemblyFilter.all, catalogAssembly, offset) ?? "all" }
        : { catalogCategory: FilterCycle.step(CatalogCategoryFilter.all, catalogCategory, offset) ?? "all" },
    );
  }

  /**
   * Clears the filters before searching, so that the new results are not narrowed by them. Null
   * means that no particular item is to be selected, unlike in reveal().
   */
  showAll(): void {
    this.surroundings.preferences.change({ catalogAssembly: "all", catalogCategory: "all" });
    this.updateResults(null);
  }

  copySelection(): void {
    this.copyText("Description", ({ invoiceDescription }) => invoiceDescription);
  }

  copyIdentifier(): void {
    this.copyText("SKU", ({ sku }) => sku);
  }

  copyAll(): void {
    const { catalog, connection, preferences } = this.surroundings;
    // Stock and prices are looked up inside the callback, so the text has the figures of the
    // moment when it is made.
    this.copyText("Item details", item =>
      itemCopySummary(
        item,
        connection.currency,
        connection.pricePrecision,
        preferences.current.basis,
        catalog.availableForSale(item),
        catalog.unassembledStockItem(item),
      ),
    );
  }

  /**
   * Common path of the three copy commands. The item's ID is noted at the start, and the text is
   * made by a function that copyWhole() receives.
   */
  private copyText(label: string, text: (item: InventoryItem) => string): void {
    const { copy, connection } = this.surroundings;
    const { selectedID: id } = this;
    // Gives null if the selection has moved to another item or is gone. If copying starts on item
    // 101 and the user moves to 102, the text of 102 is therefore not copied under the first
    // request. For the same ID, the latest details are used.
    const textNow = () => (this.selected && this.selectedID === id ? text(this.selected) : null);
    copyWhole(copy, label, textNow, connection.unsavedIn(id, label));
  }

  openSelectedInZoho(): void {
    this.openInZoho(this.selected);
  }

  /**
   * Does nothing without an address, which is the case when no item is given or Zoho isn't
   * connected.
   */
  openInZoho(item: InventoryItem | null): void {
    const address = this.addressOf(item);
    if (address) new Task(() => this.surroundings.platform.openURL(address));
  }

  /**
   * Null if either the connection or the item is missing. The selected item's link and
   * openInZoho() both depend on this.
   */
  private addressOf(item: InventoryItem | null): string | null {
    const { zoho } = this.surroundings.connection;
    return zoho && item && ZohoRegion.itemURL(zoho.region, zoho.organizationID, item);
  }

  protected get list(): CatalogSync {
    return this.surroundings.catalogSync;
  }

  /**
   * Searches the catalog. An item that was opened from another part of the app is listed first, even if the filters
   * exclude it.
   */
  protected finding(): Finding<InventoryItem> {
    const { catalog, preferences } = this.surroundings;
    const { catalogAssembly, catalogCategory } = preferences.current;
    const { index } = catalog.current;
    const found = index.search(this.text, MOST_RESULTS, catalogAssembly, catalogCategory);
    // Looks the revealed item up by ID again instead of using the stored record, so that a synced
    // version is listed. If the catalog no longer knows it, `first` is null and the search goes on
    // as usual.
    const first = this.revealed && this.known(this.revealed.id);
    // The filter text joins both values, such as "uncategorized all", so a change to either gives
    // a different text. Versions are reordered only if the quote had SKUs when the text was typed.
    // With a revealed item in first place, nothing is reported as filtered out.
    return {
      filter: `${catalogCategory} ${catalogAssembly}`,
      found: this.quoted.length > 0 ? versionsInOrder(found, this.text, usualVersion(this.quoted)) : found,
      first,
      filteredOut: first ? null : index.filteredOut(this.text, catalogAssembly, catalogCategory),
      // This and the next lookup are functions, so they cost nothing unless the base class asks.
      named: () => index.named(this.text, catalogAssembly, catalogCategory),
      hides: () => index.hides(this.text, catalogAssembly, catalogCategory),
    };
  }

  protected known(id: string): InventoryItem | null {
    return this.surroundings.catalog.lineItemFor(id, "");
  }

  protected dropRead(): void {
    this.surroundings.itemRefresh.reset();
  }

  /**
   * Requests details only for a selected item in a shown panel. `recent` is given by the periodic
   * refresh alone; other callers leave it out.
   */
  protected readSelected(recent?: number): void {
    if (this.isShown && this.selected) this.surroundings.itemRefresh.refreshDetail(this.selected, false, recent);
  }
}
