import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import type { QuoteLine } from "../../../core/quote/quoteLine";
import { quoteItems, quoteItemsToRefresh, type StockSource } from "../../../core/quote/stock/quoteItems";
import type { CatalogModel } from "../../catalog/catalogModel";
import type { CatalogSync } from "../../catalog/catalogSync";
import type { ItemReadGate } from "../../catalog/itemReads/itemReadGate";
import { type BackgroundReader, ItemsTurns } from "../../catalog/itemReads/itemsTurns";
import { clock, Task } from "../../http/runtime";
import type { ConnectionModel } from "../../plandrel/connectionModel";
import type { PreferencesModel } from "../../storage/preferencesModel";
import { type PassOrder, StockPass } from "./stockPass";

/** Maximum number of requests in one automatic refresh of the stock. */
const BUDGET = 4;

interface StockSurroundings {
  readonly catalog: CatalogModel;
  readonly catalogSync: CatalogSync;
  readonly gate: ItemReadGate;
  readonly connection: ConnectionModel;
  readonly preferences: PreferencesModel;
  /** The quote's lines while they are visible, else null. */
  readonly linesInSight: () => readonly QuoteLine[] | null;
}

/** Keeps the stock figures of the quote's lines up to date while they are visible. */
export class QuoteStock implements BackgroundReader {
  /** Gives requests for the item selected in Items mode priority over requests for the quote's items. */
  readonly itemsTurns: ItemsTurns;
  /** Refresh in progress. Null after it was stopped, so that its result is ignored. */
  private underWay: { readonly pass: StockPass; readonly task: Task } | null = null;
  /** Lines whose stock is kept up to date. Null while nothing may be read, such as during a catalog sync. */
  private followed: readonly QuoteLine[] | null = null;

  constructor(
    private readonly surroundings: StockSurroundings,
    private readonly notify: () => void,
  ) {
    const { gate, catalog, preferences } = surroundings;
    this.itemsTurns = new ItemsTurns(gate, catalog.reads, this, preferences, notify);
  }

  get source(): StockSource {
    const { catalog, preferences } = this.surroundings;
    return { catalog: catalog.current.stock, details: catalog.reads.details, basis: preferences.current.basis };
  }

  /** True once the catalog has been read, even if it has no items. */
  get catalogRead(): boolean {
    return this.surroundings.catalog.hasCatalog || this.surroundings.catalogSync.lastSync !== null;
  }

  get isRefreshing(): boolean {
    return this.underWay !== null || this.itemsTurns.takenOver.some(id => this.restsOn(id));
  }

  get refreshFailed(): boolean {
    return this.items.some(({ id }) => this.surroundings.catalog.reads.hasQuoteFailure(id));
  }

  /** Starts or stops refreshing the stock. Called after any change to the lines, their visibility or the catalog's sync. */
  follow(): void {
    const { linesInSight, catalogSync } = this.surroundings;
    const before = this.followed;
    const lines = catalogSync.isSyncing || !this.catalogRead ? null : linesInSight();
    this.followed = lines;
    if (!lines) this.stop();
    else if (!before || !haveSameItems(before, lines)) this.refresh();
  }

  /**
   * Refreshes outdated stock figures. Also redraws the lines, because they show how old the figures are. Called
   * regularly.
   */
  tick(): void {
    this.refresh();
    if (this.surroundings.linesInSight()) this.notify();
  }

  /**
   * Refreshes all stock figures of the quote, or syncs the catalog if it was never read. Called by the Refresh button
   * above the lines.
   */
  refreshNow(): void {
    if (this.catalogRead) this.refresh(true);
    else this.surroundings.catalogSync.sync();
  }

  makeWayFor(id: string): boolean {
    const pass = this.underWay?.pass;
    if (pass?.reading !== id) return false;
    if (pass.isRequestOut) return true;
    this.restart(false);
    return false;
  }

  private get items(): readonly InventoryItem[] {
    return quoteItems(this.source, this.followed ?? []);
  }

  /** Reads a few outdated stock figures, or all figures with `force`. */
  private refresh(force = false): void {
    const reading = this.underWay?.pass.reading ?? null;
    if (reading !== null && !this.restsOn(reading)) this.restart(force);
    else this.start(this.order(force, this.surroundings.catalog.reads.start()));
  }

  private restsOn(id: string): boolean {
    return this.items.some(item => item.id === id);
  }

  private order(force: boolean, asked: number): PassOrder {
    return { force, asked, budget: force ? Number.POSITIVE_INFINITY : BUDGET, heldFor: null };
  }

  private start(order: PassOrder): void {
    const { catalog, gate, connection, preferences } = this.surroundings;
    const { zoho } = connection;
    const due = () => this.due(order);
    if (this.underWay || !zoho || order.budget <= 0 || due().length === 0) return;
    if (order.force) catalog.reads.quoteStockRefused.clear();
    const pass = new StockPass(order, { zoho, gate, log: catalog.reads, preferences, due, notify: this.notify });
    const task = new Task(async signal => {
      try {
        await pass.run(signal);
      } finally {
        if (!signal.aborted) this.stop();
      }
    });
    this.underWay = { pass, task };
    this.notify();
  }

  private restart(force: boolean): void {
    const left = this.underWay?.pass.remainder;
    this.stop();
    if (left) this.start(force ? this.order(true, left.asked) : left);
  }

  private stop(): void {
    if (!this.underWay) return;
    this.underWay.task.cancel();
    this.underWay = null;
    this.notify();
  }

  private due({ force, asked }: PassOrder): readonly InventoryItem[] {
    const { source } = this;
    const { reads } = this.surroundings.catalog;
    const old = () => quoteItemsToRefresh(source, this.followed ?? [], clock.now());
    const items = force ? this.items : old().filter(({ id }) => !reads.isAwaitingRetry(id));
    return items.filter(({ id }) => !reads.answeredSince(id, asked, source.basis));
  }
}

function haveSameItems(lines: readonly QuoteLine[], others: readonly QuoteLine[]): boolean {
  const isSame = (line: QuoteLine, place: number) => line.sourceItemID === others[place]?.sourceItemID;
  return lines === others || (lines.length === others.length && lines.every(isSame));
}
