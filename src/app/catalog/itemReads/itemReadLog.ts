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

/** What came back for a read. */
export interface ItemAnswer {
  readonly item: InventoryItem;
  /** What `start` gave before the request went. */
  readonly started: number;
  /** When the last of it came, a kit's parts too. */
  readonly readAt: number;
}

interface ItemRecord {
  /** The number of the read or the save that the detail is from. */
  readonly started: number;
  /** The number that was taken when a read last gave the figure on that basis. */
  readonly answered: ByBasis;
  /** When Items last read all of the item, with a figure on that basis. */
  readonly itemsAnsweredAt: ByBasis;
  /** When Items' read last came without a figure, unless a whole one came since. */
  readonly itemsRetryAt: number | null;
  /** The quote didn't get the figure. Only a read that began later ends that. */
  readonly quoteFailure: { readonly at: number; readonly started: number } | null;
}

const UNTOUCHED = { answered: {}, itemsAnsweredAt: {}, itemsRetryAt: null, quoteFailure: null };

/** What is known of single items beyond the catalog's list. Reads and saves are numbered, so the newest always wins. */
export class ItemReadLog {
  /** The items that the quote's Refresh could not even ask for. */
  readonly quoteStockRefused = new Set<string>();
  /** Grows with each save, and each read that finds an item listed differently. */
  revision = 0;
  /** What was read from that number on is newer than the list. */
  listedAt = 0;
  private readonly kept = new Map<string, InventoryItem>();
  private readonly records = new Map<string, ItemRecord>();
  private forgottenAt = 0;

  get details(): DetailsByID {
    return this.kept;
  }

  /** The number of a read that begins now, or of a wish for one. */
  start(): number {
    return generation();
  }

  answeredSince(id: string, asked: number, basis: StockBasis): boolean {
    return (this.recordOf(id).answered[basis] ?? 0) > asked;
  }

  /** Whether Items reads the item when nobody asked for that. */
  isDue(id: string, basis: StockBasis, recent = RECENT_FOR): boolean {
    const detail = this.kept.get(id);
    const { itemsAnsweredAt, itemsRetryAt } = this.recordOf(id);
    if (itemsRetryAt !== null && isWithin(itemsRetryAt, RETRY_AFTER)) return false;
    // A kit's own figure can be newer than the list of its parts.
    const readAt = detail?.kind === "regular" ? itemsReadAt(detail, basis) : itemsAnsweredAt[basis];
    return readAt === undefined || !isWithin(readAt, recent);
  }

  /** An item that Zoho keeps refusing must not take the reads of all others. */
  isAwaitingRetry(id: string): boolean {
    const { quoteFailure } = this.recordOf(id);
    return quoteFailure !== null && isWithin(quoteFailure.at, RETRY_AFTER);
  }

  hasQuoteFailure(id: string): boolean {
    return this.recordOf(id).quoteFailure !== null || this.quoteStockRefused.has(id);
  }

  /** Lays Items' answer over the item as it was known. False: a read or a save that began later is there already. */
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

  /** Likewise for an item that was read for the quote: without its parts, which stay as they were. */
  acceptFigure({ item, started }: ItemAnswer, listed: InventoryItem, basis: StockBasis): boolean {
    const before = this.kept.get(item.id) ?? listed;
    const merged = { ...keepingCatalogFields(item, before), components: before.components };
    if (!this.keep(keepingStock(merged, before, basis), before, started)) return false;
    this.noteAnswered(item);
    if (lostFigure(item, before, basis)) this.quoteReadFailed(item.id, started);
    else this.endQuoteFailure(item.id, started);
    return true;
  }

  /** Counts for nothing if what is shown is from a later read or save. */
  quoteReadFailed(id: string, started: number): void {
    if (this.recordOf(id).started <= started) this.noteQuoteFailure(id, started);
  }

  noteQuoteFailure(id: string, started: number): void {
    const latest = Math.max(started, this.recordOf(id).quoteFailure?.started ?? 0);
    this.update(id, { quoteFailure: { at: clock.now(), started: latest } });
  }

  /** The item as it was saved. No read that is under way replaces it. */
  keepSaved(item: InventoryItem): void {
    this.keep(item, null, this.start());
  }

  /** Another list has come, or none. Reads that are under way began before it. */
  forget(): void {
    this.kept.clear();
    this.records.clear();
    this.quoteStockRefused.clear();
    this.forgottenAt = this.listedAt = this.start();
  }

  /** The list has these as they were after that number. */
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

/** With the value for each basis that the read answers. */
function noting(values: ByBasis, read: InventoryItem, value: number): ByBasis {
  return { ...values, ...Object.fromEntries(answeredBases(read).map(basis => [basis, value])) };
}
