import type { InventoryItem, StockBasis } from "../../../core/catalog/inventoryItem";
import { keepingCatalogFields, keepingStock, listFieldsChanged } from "../../../core/catalog/itemMerging";
import {
  answeredBases,
  componentStockError,
  itemsReadAt,
  keepingComponents,
  keepsEarlierFigure,
  lostFigure,
} from "../../../core/catalog/partialReads";
import type { DetailsByID } from "../../../core/catalog/stockCatalog";
import { clock, generation, isWithin } from "../../http/runtime";

const RECENT_FOR = 30_000;
const RETRY_AFTER = 5 * 60_000;

type ByBasis = { readonly [Basis in StockBasis]?: number };

/** Item that Zoho returned, and when it was read, so that a late response can't overwrite newer data. */
export interface ItemAnswer {
  readonly item: InventoryItem;
  /** Sequence number from `ItemReadLog.start`, taken before the request was sent. */
  readonly started: number;
  /** Time at which the response arrived. For a kit, this is the last response, because its parts are read separately. */
  readonly readAt: number;
}

interface ItemRecord {
  /** Sequence number of the latest stored read or save. Responses with a lower number are outdated. */
  readonly started: number;
  /** Sequence number of the last stock figure from Zoho, separately for physical and accounting stock. */
  readonly answered: ByBasis;
  /**
   * Time of the last complete read, separately for physical and accounting stock. A complete read includes the stock of
   * a kit's parts.
   */
  readonly itemsAnsweredAt: ByBasis;
  /** Time at which Items mode last received no stock figure. The next try is 5 minutes later. Null after a complete read. */
  readonly itemsRetryAt: number | null;
  /**
   * Last failure to read the stock that the quote shows. A successful read clears it only if it started after the
   * failed one.
   */
  readonly quoteFailure: { readonly at: number; readonly started: number } | null;
}

const UNTOUCHED = { answered: {}, itemsAnsweredAt: {}, itemsRetryAt: null, quoteFailure: null };

/**
 * Items that were read or edited since the last catalog sync. Sequence numbers keep late responses from overwriting
 * newer data.
 */
export class ItemReadLog {
  /**
   * IDs of items whose stock couldn't be refreshed for the quote, because of Zoho's request limits or another running
   * read of the item.
   */
  readonly quoteStockRefused = new Set<string>();
  /** Incremented by each save, and by each read that returns changed catalog data such as a price. */
  revision = 0;
  /** Sequence number of the last sync. Reads with a higher number are newer than the catalog. */
  listedAt = 0;
  private readonly kept = new Map<string, InventoryItem>();
  private readonly records = new Map<string, ItemRecord>();
  private forgottenAt = 0;

  get details(): DetailsByID {
    return this.kept;
  }

  /** Returns the next sequence number for a read, save or sync. Higher numbers are newer. */
  start(): number {
    return generation();
  }

  answeredSince(id: string, asked: number, basis: StockBasis): boolean {
    return (this.recordOf(id).answered[basis] ?? 0) > asked;
  }

  /**
   * True if the item was last read more than `recent` ms ago. After a read without a stock figure, true only after 5
   * minutes.
   */
  isDue(id: string, basis: StockBasis, recent = RECENT_FOR): boolean {
    const detail = this.kept.get(id);
    const { itemsAnsweredAt, itemsRetryAt } = this.recordOf(id);
    if (itemsRetryAt !== null && isWithin(itemsRetryAt, RETRY_AFTER)) return false;
    // For a kit, only complete reads count, because the quote refreshes a kit's figure without its parts.
    const readAt = detail?.kind === "regular" ? itemsReadAt(detail, basis) : itemsAnsweredAt[basis];
    return readAt === undefined || !isWithin(readAt, recent);
  }

  /** True for 5 minutes after the quote failed to read the item's stock. This pause saves requests to Zoho. */
  isAwaitingRetry(id: string): boolean {
    const { quoteFailure } = this.recordOf(id);
    return quoteFailure !== null && isWithin(quoteFailure.at, RETRY_AFTER);
  }

  hasQuoteFailure(id: string): boolean {
    return this.recordOf(id).quoteFailure !== null || this.quoteStockRefused.has(id);
  }

  /** Stores an item that was read in Items mode. Returns false if newer data is already stored. */
  acceptDetail({ item, started, readAt }: ItemAnswer, listed: InventoryItem, basis: StockBasis): boolean {
    const { id } = item;
    const before = this.kept.get(id) ?? listed;
    if (!this.keep(keepingComponents(keepingCatalogFields(item, before), before, basis), before, started)) return false;
    if (keepsEarlierFigure(item, before, basis)) {
      this.update(id, { itemsRetryAt: clock.now() });
      this.quoteReadFailed(id, started);
    } else if (componentStockError(item) === null) {
      const itemsAnsweredAt = noting(this.recordOf(id).itemsAnsweredAt, item, readAt);
      this.update(id, { itemsAnsweredAt, itemsRetryAt: null });
      this.noteAnswered(item);
      this.endQuoteFailure(id, started);
    }
    return true;
  }

  /**
   * Stores an item whose stock was read for the quote. A kit keeps its earlier parts, because this read doesn't return
   * them. Returns false if newer data is already stored.
   */
  acceptFigure({ item, started }: ItemAnswer, listed: InventoryItem, basis: StockBasis): boolean {
    const before = this.kept.get(item.id) ?? listed;
    const merged = { ...keepingCatalogFields(item, before), components: before.components };
    if (!this.keep(keepingStock(merged, before, basis), before, started)) return false;
    this.noteAnswered(item);
    if (lostFigure(item, before, basis)) this.quoteReadFailed(item.id, started);
    else this.endQuoteFailure(item.id, started);
    return true;
  }

  /**
   * Records that the item's stock couldn't be read for the quote. Does nothing if a newer read or save is already
   * stored.
   */
  quoteReadFailed(id: string, started: number): void {
    if (this.recordOf(id).started <= started) this.noteQuoteFailure(id, started);
  }

  noteQuoteFailure(id: string, started: number): void {
    const latest = Math.max(started, this.recordOf(id).quoteFailure?.started ?? 0);
    this.update(id, { quoteFailure: { at: clock.now(), started: latest } });
  }

  /** Stores an item as the user saved it. Responses to reads that started earlier are ignored. */
  keepSaved(item: InventoryItem): void {
    this.keep(item, null, this.start());
  }

  /** Clears everything when the catalog is replaced or closed. Responses to earlier requests are then ignored. */
  forget(): void {
    this.kept.clear();
    this.records.clear();
    this.quoteStockRefused.clear();
    this.forgottenAt = this.listedAt = this.start();
  }

  /** Removes stored data that is older than a sync. `started` is the sequence number of the sync. */
  forgetBefore(started: number, items: readonly InventoryItem[]): void {
    this.listedAt = started;
    for (const { id } of items) {
      if (this.recordOf(id).started > started) continue;
      this.kept.delete(id);
      this.records.set(id, { ...UNTOUCHED, started });
    }
  }

  private keep(item: InventoryItem, before: InventoryItem | null, started: number): boolean {
    if (this.recordOf(item.id).started > started) return false;
    if (!before || listFieldsChanged(before, item)) this.revision += 1;
    this.kept.set(item.id, item);
    this.update(item.id, { started });
    return true;
  }

  private noteAnswered(item: InventoryItem): void {
    this.update(item.id, { answered: noting(this.recordOf(item.id).answered, item, this.start()) });
  }

  private endQuoteFailure(id: string, started: number): void {
    this.quoteStockRefused.delete(id);
    if ((this.recordOf(id).quoteFailure?.started ?? 0) < started) this.update(id, { quoteFailure: null });
  }

  private update(id: string, changes: Partial<ItemRecord>): void {
    this.records.set(id, { ...this.recordOf(id), ...changes });
  }

  private recordOf(id: string): ItemRecord {
    return this.records.get(id) ?? { ...UNTOUCHED, started: this.forgottenAt };
  }
}

/** Returns a copy of `values`, with the new `value` for each kind of stock that was read: physical, accounting or both. */
function noting(values: ByBasis, read: InventoryItem, value: number): ByBasis {
  return { ...values, ...Object.fromEntries(answeredBases(read).map(basis => [basis, value])) };
}
