import { readDetail } from "../../../core/catalog/catalogReads";
import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import { checkCancellation, sleep } from "../../../core/http/http";
import { isCancellation } from "../../../core/values/errors";
import { ZohoRequestsLimited, ZohoRequestsPaused } from "../../../core/zoho/zohoLimits";
import type { ItemReadGate, ItemReadTurn } from "../../catalog/itemReads/itemReadGate";
import type { ItemReadLog } from "../../catalog/itemReads/itemReadLog";
import { DETAIL_DELAY } from "../../catalog/itemReads/itemRefresh";
import { clock, stopwatch } from "../../http/runtime";
import type { ZohoAccess } from "../../plandrel/connectionModel";
import type { PreferencesModel } from "../../storage/preferencesModel";

/** Maximum total ms that a stock refresh waits while other requests read the same items. */
const HELD_READ_WAIT = 5_000;

/** What a stock refresh has to read. A restarted refresh continues where the previous one stopped. */
export interface PassOrder {
  /** True if the user pressed Refresh. */
  readonly force: boolean;
  /**
   * When the stock refresh was requested, as a sequence number from `ItemReadLog.start`. The refresh skips items whose
   * stock was read after that.
   */
  readonly asked: number;
  /** How many requests the refresh may still send. */
  readonly budget: number;
  /** Ms spent waiting for items that other requests are reading. Null before the first wait. */
  readonly heldFor: (() => number) | null;
}

interface PassSurroundings {
  readonly zoho: ZohoAccess;
  readonly gate: ItemReadGate;
  readonly log: ItemReadLog;
  readonly preferences: PreferencesModel;
  /** Items that still have to be read. */
  readonly due: () => readonly InventoryItem[];
  readonly notify: () => void;
}

/** Reads the stock of a quote's items once, one item at a time. */
export class StockPass {
  /** ID of the item whose stock is being read, or will be read after a short pause. Null if there is none. */
  reading: string | null = null;
  private turn: ItemReadTurn | null = null;

  constructor(
    private order: PassOrder,
    private readonly surroundings: PassSurroundings,
  ) {}

  get isRequestOut(): boolean {
    return this.turn?.handoff.isSent ?? false;
  }

  get remainder(): PassOrder {
    return { ...this.order, budget: this.order.budget - Number(this.isRequestOut) };
  }

  async run(signal: AbortSignal): Promise<void> {
    const { gate, due } = this.surroundings;
    const queue = [...due()];
    const deferred = new Set<string>();
    for (const [place, item] of queue.entries()) {
      if (this.order.budget <= 0) return;
      if (!this.wants(item)) continue;
      this.reading = item.id;
      await sleep(DETAIL_DELAY, signal);
      if (deferred.has(item.id) || !gate.held(item.id)) {
        const goesOn = await this.visit(item, deferred.has(item.id), signal);
        if (!goesOn) return this.refuse(queue.slice(place + 1));
      } else if (this.order.force) {
        deferred.add(item.id);
        queue.push(item);
      }
      this.reading = null;
    }
  }

  /** Reads one item. Returns false if trying the remaining ones is useless, such as when Zoho accepts no more requests. */
  private async visit(item: InventoryItem, isDeferred: boolean, signal: AbortSignal): Promise<boolean> {
    if (isDeferred) this.order = { ...this.order, heldFor: this.order.heldFor ?? stopwatch() };
    const within = HELD_READ_WAIT - (this.order.heldFor?.() ?? 0);
    const turn = await this.surroundings.gate.startUnless(item.id, signal, () => this.wants(item), within);
    if (!turn) {
      this.refuse([item]);
      return !this.wants(item);
    }
    this.turn = turn;
    try {
      return await this.read(item, turn, signal);
    } finally {
      this.order = this.remainder;
      this.turn = null;
    }
  }

  private async read(item: InventoryItem, turn: ItemReadTurn, signal: AbortSignal): Promise<boolean> {
    const { zoho, log, preferences, notify } = this.surroundings;
    const started = log.start();
    const urgency = this.order.force ? "asked" : "figure";
    const options = { components: false, urgency, quoteStock: true, handoff: turn.handoff } as const;
    const request = readDetail({ ...zoho, signal, now: clock.now }, item, options);
    try {
      const answer = await Promise.race([request, turn.whenSuperseded]);
      checkCancellation(signal);
      if (answer && !turn.superseded) {
        log.acceptFigure({ item: answer, started, readAt: clock.now() }, item, preferences.current.basis);
      }
      return true;
    } catch (error) {
      checkCancellation(signal);
      return turn.superseded || this.failed(item, started, error);
    } finally {
      // No other request may read the item until this one has ended.
      void request.then(turn.end, turn.end);
      notify();
    }
  }

  /** Handles a failed read. Returns whether to continue with the remaining items. */
  private failed(item: InventoryItem, started: number, error: unknown): boolean {
    if (isCancellation(error)) return !this.isRequestOut; // The request was withdrawn in favor of the selected item.
    if (error instanceof ZohoRequestsPaused) {
      this.refuse([item]);
      return this.order.force;
    }
    this.surroundings.log.quoteReadFailed(item.id, started);
    return !(error instanceof ZohoRequestsLimited);
  }

  /** Marks items that couldn't be read, if the user pressed Refresh. The composer then shows that the refresh failed. */
  private refuse(items: readonly InventoryItem[]): void {
    const { log, due } = this.surroundings;
    const wanted = new Set(this.order.force ? due().map(({ id }) => id) : []);
    for (const { id } of items) if (wanted.has(id)) log.quoteStockRefused.add(id);
  }

  private wants({ id }: InventoryItem): boolean {
    return this.surroundings.due().some(item => item.id === id);
  }
}
