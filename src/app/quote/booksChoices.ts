import { DemoData } from "../../core/catalog/demoData";
import { checkCancellation } from "../../core/http/http";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import { BooksItemIndex } from "../../core/quote/booksItemIndex";
import * as books from "../../core/quote/booksReads";
import type { BooksPriceList, BooksQuoteItem } from "../../core/quote/booksRecords";
import { demoChoices } from "../../core/quote/demoChoices";
import { type FreshLists, followChoices, type QuoteChoices } from "../../core/quote/followingChoices";
import type { ItemInput } from "../../core/records/items/itemInput";
import { describe, isCancellation } from "../../core/values/errors";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { Errand } from "../http/errand";
import { inTurns } from "../http/inTurns";
import { clock } from "../http/runtime";
import type { ZohoAccess } from "../plandrel/connectionModel";
import { Preferences } from "../storage/preferences";
import { ListSync } from "../zoho/listSync";
import type { QuoteModel, QuoteSurroundings } from "./quoteModel";

interface BooksLists extends Required<FreshLists> {
  readonly booksItems: BooksItemIndex;
  readonly priceLists: readonly BooksPriceList[];
}

/** Items that were saved here, by their IDs in Books. */
type SavedItems = ReadonlyMap<string, Partial<BooksQuoteItem>>;

const NONE_SAVED: SavedItems = new Map();
const NO_LISTS: BooksLists = {
  booksItems: BooksItemIndex.of([]),
  priceLists: [],
  taxes: [],
  taxExemptions: [],
  locations: [],
};

/**
 * What Books lets a quote be made of: from this computer at the start, from Books when that is old or somebody asks.
 * Each list is taken as it arrives, and the quote brought in line with it, so that one that fails leaves the others usable.
 */
export class BooksChoices extends ListSync {
  private lists = NO_LISTS;
  /** Since the latest sync began, whose pages may be older. */
  private saved = NONE_SAVED;
  private readonly following = new Errand();

  constructor(
    private readonly quote: QuoteModel,
    private readonly surroundings: QuoteSurroundings,
    notify: () => void,
  ) {
    super(surroundings.connection, notify);
  }

  /** With the defaults that Settings has for the organization. */
  get current(): BooksLists & QuoteChoices {
    const { current: preferences } = this.surroundings.preferences;
    const organizationID = this.connection.organization?.id ?? "";
    return {
      ...this.lists,
      defaultTaxID: Preferences.defaultBooksTaxID(preferences, organizationID),
      defaultLocationID: Preferences.defaultBooksLocationID(preferences, organizationID) || null,
    };
  }

  /** The quote may change by itself at any moment. */
  get isArriving(): boolean {
    return this.isSyncing || this.isLoading;
  }

  /** A price list knows a line only by its item in Books. */
  get awaitsBooksItems(): boolean {
    return this.isArriving && this.lists.booksItems.items.length === 0;
  }

  override get canSync(): boolean {
    const { canEditDraft, creation, state } = this.quote;
    return super.canSync && canEditDraft && !creation.isInBooks(state);
  }

  /** What went wrong before may be mended by it. */
  override sync(): void {
    if (this.canSync && this.quote.notice?.isProblem) this.quote.notice = null;
    super.sync();
  }

  /** Unasked, so that the first quote needn't wait. The catalog goes first: nothing is quoted before it is found. */
  syncAfterCatalog(): void {
    void this.surroundings.catalogSync.atRest().then(() => this.syncIfStale());
  }

  /** An item that had this SKU was saved here. It is linked and priced as that, long before Books' list is read again. */
  itemSaved(before: string, { name, sku, description, rate }: ItemInput): void {
    const { booksItems } = this.lists;
    const id = booksItems.matchingBooksItemID(before);
    if (id === null) return;
    this.saved = new Map(this.saved).set(id, { name, sku, description, rate });
    const follow = async (signal: AbortSignal) => {
      const followed = await this.indexed(booksItems.items, signal);
      if (booksItems !== this.lists.booksItems) return; // A sync was faster, and has brought the same.
      this.lists = { ...this.lists, booksItems: followed };
      const { zoho } = this.connection;
      if (zoho && this.lastSync !== null) await this.save(zoho, this.lastSync, signal);
    };
    this.following.start(follow, { done: () => {}, failed: error => console.error(error) });
  }

  override reset(): void {
    super.reset();
    this.following.cancel();
    this.saved = NONE_SAVED;
    this.lists = NO_LISTS;
  }

  useDemo(): void {
    this.lists = demoChoices(DemoData.items(clock.now()));
    this.lastSync = clock.now();
  }

  protected async load(zoho: ZohoAccess, signal: AbortSignal): Promise<void> {
    await this.surroundings.catalogSync.loaded; // The first search doesn't wait for this.
    const saved = await this.surroundings.references.load(zoho, signal);
    if (!saved) return;
    const { items, syncedAt, ...lists } = saved;
    await this.take({ ...lists, booksItems: await this.indexed(items, signal) }, signal);
    this.lastSync = syncedAt;
  }

  protected async read(zoho: ZohoAccess, signal: AbortSignal): Promise<void> {
    await this.loaded; // What is saved must not land over what is newer.
    this.saved = NONE_SAVED;
    const failures: unknown[] = [];
    for (const read of this.reads({ ...zoho, signal, now: clock.now })) {
      try {
        await this.take(await read(), signal);
      } catch (error) {
        checkCancellation(signal);
        failures.push(error);
        if (error instanceof PlandrelError && error.kind === "unavailable") break; // Each would wait as long in vain.
      }
    }
    if (failures.length > 0) {
      this.quote.tell(describe(failures[0]), true);
      throw failures[0];
    }
    this.lastSync = clock.now();
    await this.save(zoho, this.lastSync, signal);
  }

  /**
   * With lists that the quote hasn't met yet: one from before the last sync has met none. Those that Undo leads to follow
   * too, but none that is in Books: with other choices it would be another one than was sent, and be created again.
   */
  bringInLine(fresh: Partial<BooksLists> = this.lists): void {
    const { creation, edits, lines } = this.quote;
    const { current } = this;
    edits.follow(state => (creation.isInBooks(state) ? state : followChoices(state, current, fresh)));
    if (fresh.booksItems) lines.remapLinesToBooksItems();
  }

  /** One after the other, so that the selected item's stock never waits behind several. */
  private reads(source: ZohoSource): readonly (() => Promise<Partial<BooksLists>>)[] {
    const { organizationID, signal } = source;
    const { priceLists } = this.surroundings;
    return [
      async () => ({ taxes: await books.booksTaxes(source) }),
      async () => ({ locations: await books.booksLocations(source) }),
      async () => ({ taxExemptions: await books.booksTaxExemptions(source) }),
      async () => ({
        priceLists: (await priceLists.all(organizationID, signal)) ?? (await books.booksPriceLists(source)),
      }),
      async () => ({ booksItems: await this.indexed(await books.booksItems(source), signal) }),
    ];
  }

  /** Also with the items that are saved meanwhile. */
  private async indexed(items: readonly BooksQuoteItem[], signal: AbortSignal): Promise<BooksItemIndex> {
    const { saved } = this;
    const latest = saved.size > 0 ? items.map(item => ({ ...item, ...saved.get(item.id) })) : items;
    const index = await inTurns(this.lists.booksItems.replacedBy(latest), signal);
    return saved === this.saved ? index : this.indexed(items, signal);
  }

  /** After the prices that are loading: they were asked for the quote as it is now. */
  private async take(fresh: Partial<BooksLists>, signal: AbortSignal): Promise<void> {
    const { prices } = this.quote;
    while (prices.isPricing) await prices.settled;
    checkCancellation(signal);
    this.lists = { ...this.lists, ...fresh };
    this.bringInLine(fresh);
  }

  /** Unsaved, the choices are in use all the same, and the next start reads them again. */
  private async save(zoho: ZohoAccess, syncedAt: number, signal: AbortSignal): Promise<void> {
    const { booksItems, ...lists } = this.lists;
    try {
      await this.surroundings.references.save(zoho, { ...lists, items: booksItems.items, syncedAt }, signal);
    } catch (error) {
      if (!isCancellation(error)) console.error(error);
    }
  }
}
