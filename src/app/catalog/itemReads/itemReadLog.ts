import { keepingCatalogFields } from "../../../core/catalog/itemMerging";
import type { InventoryItem, StockBasis } from "../../../core/catalog/models";
import {
  answeredBases,
  componentStockError,
  itemsReadAt,
  keepingComponents,
  keepsEarlierFigure,
} from "../../../core/catalog/partialReads";
import type { DetailsByID } from "../../../core/catalog/stockCatalog";
import { clock, isWithin } from "../../http/runtime";

const RECENT_FOR = 30_000;
const RETRY_AFTER = 5 * 60_000;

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
  /** When a read last brought all of the item, with a figure on that basis. */
  readonly answeredAt: { readonly [Basis in StockBasis]?: number };
  /** When a read last came without a figure, unless a whole one came since. */
  readonly retryAt: number | null;
}

/** What is known of single items beyond the catalog's list. Reads and saves are numbered, so the newest always wins. */
export class ItemReadLog {
  private readonly kept = new Map<string, InventoryItem>();
  private readonly records = new Map<string, ItemRecord>();
  private detailReads = 0;
  private forgottenAt = 0;

  get details(): DetailsByID {
    return this.kept;
  }

  /** The number of a read that begins now. */
  start(): number {
    return ++this.detailReads;
  }

  /** Whether a refresh that nobody asked for reads the item. */
  isDue(id: string, basis: StockBasis): boolean {
    const detail = this.kept.get(id);
    const { answeredAt, retryAt } = this.recordOf(id);
    if (retryAt !== null && isWithin(retryAt, RETRY_AFTER)) return false;
    // A kit's own figure can be newer than the list of its parts.
    const readAt = detail?.kind === "regular" ? itemsReadAt(detail, basis) : answeredAt[basis];
    return readAt === undefined || !isWithin(readAt, RECENT_FOR);
  }

  /** Lays an answer over the item as it was known. False: a read or a save that began later is there already. */
  acceptDetail({ item, started, readAt }: ItemAnswer, listed: InventoryItem, basis: StockBasis): boolean {
    const record = this.recordOf(item.id);
    if (record.started > started) return false;
    const before = this.kept.get(item.id) ?? listed;
    this.kept.set(item.id, keepingComponents(keepingCatalogFields(item, before), before, basis));
    if (keepsEarlierFigure(item, before, basis)) {
      this.records.set(item.id, { ...record, started, retryAt: clock.now() });
    } else if (componentStockError(item) !== null) {
      this.records.set(item.id, { ...record, started });
    } else {
      const answered = Object.fromEntries(answeredBases(item).map(each => [each, readAt]));
      this.records.set(item.id, { started, answeredAt: { ...record.answeredAt, ...answered }, retryAt: null });
    }
    return true;
  }

  /** The item as it was saved. No read that is under way replaces it. */
  keepSaved(item: InventoryItem): void {
    this.kept.set(item.id, item);
    this.records.set(item.id, { ...this.recordOf(item.id), started: this.start() });
  }

  /** Another list has come, or none. Reads that are under way began before it. */
  forget(): void {
    this.kept.clear();
    this.records.clear();
    this.forgottenAt = this.start();
  }

  private recordOf(id: string): ItemRecord {
    return this.records.get(id) ?? { started: this.forgottenAt, answeredAt: {}, retryAt: null };
  }
}
