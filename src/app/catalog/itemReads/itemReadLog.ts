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

/** Item as Zoho returned it, with the times needed to tell whether it is newer than what is known. */
export interface ItemAnswer {
  readonly item: InventoryItem;
  /** Read number from `ItemReadLog.start`, taken before the request was sent. */
  readonly started: number;
  /** Time of the last response, including the responses for a kit's parts. */
  readonly readAt: number;
}

interface ItemRecord {
  /** Read number of the read or save that the stored details come from. */
  readonly started: number;
  /** For each stock basis, the read number at the moment when a figure last arrived. */
  readonly answered: ByBasis;
  /** For each stock basis, when Items mode last read the complete item with a figure. */
  readonly itemsAnsweredAt: ByBasis;
  /**
   * Time of the last read in Items mode, if it returned no stock figure. Null after a complete read. Retried after 5
   * minutes.
   */
  readonly itemsRetryAt: number | null;
  /** Last failure to read the stock figure for the quote. Cleared only by a read that started after the failure. */
  readonly quoteFailure: { readonly at: number; readonly started: number } | null;
}

const UNTOUCHED = { answered: {}, itemsAnsweredAt: {}, itemsRetryAt: null, quoteFailure: null };

/**
 * Items that were read or saved individually since the last sync. Reads and saves are numbered, so that a late response
 * can't overwrite newer data.
 */
export class ItemReadLog {
  /**
   * IDs of items that the quote's stock refresh had to skip, because of Zoho's request limits or another read of the
   * item.
   */
  readonly quoteStockRefused = new Set<string>();
  /** Incremented by each save, and by each read that returns changed catalog data such as a price. */
  revision = 0;
  /** Read number of the last sync. Reads with a higher number are newer than the catalog. */
  listedAt = 0;
  private readonly kept = new Map<string, InventoryItem>();
  private readonly records = new Map<string, ItemRecord>();
  private forgottenAt = 0;

  get details(): DetailsByID {
    return this.kept;
  }

  /** Returns a new read number. The higher number belongs to the later read, save or request. */
  start(): number {
    return generation();
  }

  answeredSince(id: string, asked: number, basis: StockBasis): boolean {
    return (this.recordOf(id).answered[basis] ?? 0) > asked;
  }

  /** Whether Items mode should read the item again without being asked. */
  isDue(id: string, basis: StockBasis, recent = RECENT_FOR): boolean {
    const detail = this.kept.get(id);
    const { itemsAnsweredAt, itemsRetryAt } = this.recordOf(id);
    if (itemsRetryAt !== null && isWithin(itemsRetryAt, RETRY_AFTER)) return false;
    // For a kit, only complete reads count, because the quote refreshes a kit's figure without its parts.
    const readAt = detail?.kind === "regular" ? itemsReadAt(detail, basis) : itemsAnsweredAt[basis];
    return readAt === undefined || !isWithin(readAt, recent);
  }

  /**
   * True for 5 minutes after a failed read for the quote. An item that Zoho keeps refusing would use up the few reads
   * of each refresh.
   */
  isAwaitingRetry(id: string): boolean {
    const { quoteFailure } = this.recordOf(id);
    return quoteFailure !== null && isWithin(quoteFailure.at, RETRY_AFTER);
  }

  hasQuoteFailure(id: string): boolean {
    return this.recordOf(id).quoteFailure !== null || this.quoteStockRefused.has(id);
  }

  /**
   * Stores an item that Items mode has read, and keeps earlier data for what Zoho left out. Returns false if a newer
   * read or save is already stored.
   */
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
   * Stores an item that was read for the quote, and keeps its earlier parts, which such a read lacks. Returns false if
   * a newer read or save is already stored.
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

  /** Notes a failed read for the quote, unless a newer read or save is already stored. */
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

  /** Call when the catalog is replaced or closed. Responses to reads that started earlier are then ignored. */
  forget(): void {
    this.kept.clear();
    this.records.clear();
    this.quoteStockRefused.clear();
    this.forgottenAt = this.listedAt = this.start();
  }

  /**
   * Drops what was stored about `items`, because a sync has brought newer data. Reads and saves after `started` are
   * kept.
   */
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

/** Returns `values` with `value` set for each stock basis that the read covers. */
function noting(values: ByBasis, read: InventoryItem, value: number): ByBasis {
  return { ...values, ...Object.fromEntries(answeredBases(read).map(basis => [basis, value])) };
}
