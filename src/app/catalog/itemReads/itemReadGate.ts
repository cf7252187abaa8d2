import { checkCancellation } from "../../../core/http/http";
import { CancellationError } from "../../../core/values/errors";
import { RequestHandoff } from "../../../core/zoho/requestGate";
import { stopwatch } from "../../http/runtime";

/** Maximum ms that a new read of an item waits for an older background read whose request hasn't been sent. */
const STOPPED_READ_PATIENCE = 1_000;
/** Maximum ms that a new read of an item waits for an older background read whose request is in flight. */
export const ITEMS_JOIN_WAIT = 3_000;

/** Lock on one item while it is read from Zoho. Always call `end` after the read, because the lock never expires. */
export class ItemReadTurn {
  readonly handoff = new RequestHandoff();
  /** True once a newer read of the item has started. The response to this read must then be ignored. */
  superseded = false;
  readonly whenSuperseded: Promise<null>;
  private wake = (_: null) => {};

  constructor(
    readonly isBackground: boolean,
    /**
     * Older background reads of the item. Their requests were in flight when this read started, and their responses are
     * ignored.
     */
    readonly passed: readonly ItemReadTurn[],
    /** Unlocks the item for other reads. Further calls have no effect. */
    readonly end: () => void,
  ) {
    this.whenSuperseded = new Promise(resolve => {
      this.wake = resolve;
    });
  }

  get wentPastSentRead(): boolean {
    return this.passed.length > 0;
  }

  supersede(): void {
    this.superseded = true;
    this.wake(null);
  }
}

/**
 * Allows one read of an item at a time. A read that the user waits for can replace a background read. No other read is
 * replaced.
 */
export class ItemReadGate {
  /** For each item ID: the item's unfinished reads, oldest first. The newest read replaces the older ones. */
  private readonly turns = new Map<string, readonly ItemReadTurn[]>();
  private readonly waiters = new Set<{ readonly id: string; readonly wake: () => void }>();

  held(id: string): boolean {
    return this.turns.has(id);
  }

  waiting(id: string): number {
    return [...this.waiters].filter(waiter => waiter.id === id).length;
  }

  /**
   * Locks the item for a read that the user waits for. Waits at most 3 s for a background read of the item, then
   * discards that read.
   */
  async start(id: string, signal: AbortSignal): Promise<ItemReadTurn> {
    const waited = stopwatch();
    for (;;) {
      checkCancellation(signal);
      const holding = this.holding(id);
      const left = patienceWith(holding) - waited();
      if (left > 0) await this.change(id, signal, left);
      else return this.goPast(id, holding);
    }
  }

  /**
   * Waits until no other read of the item is running, then locks it for a background read. Null after `within` ms, or
   * if `needed` returns false.
   */
  async startUnless(
    id: string,
    signal: AbortSignal,
    needed: () => boolean,
    within = Number.POSITIVE_INFINITY,
  ): Promise<ItemReadTurn | null> {
    const waited = stopwatch();
    for (;;) {
      checkCancellation(signal);
      if (!needed()) return null;
      if (!this.held(id)) return this.take(id, true, []);
      if (waited() >= within) return null;
      await this.change(id, signal, within - waited());
    }
  }

  /**
   * Waits until the older background reads in `passed` have finished. Returns false if one is still in flight after
   * `within` ms.
   */
  async passedReadsEnded(id: string, { passed }: ItemReadTurn, signal: AbortSignal, within: number): Promise<boolean> {
    const waited = stopwatch();
    while (passed.some(turn => this.holding(id).includes(turn))) {
      if (waited() >= within) return false;
      await this.change(id, signal, within - waited());
    }
    checkCancellation(signal);
    return true;
  }

  private holding(id: string): readonly ItemReadTurn[] {
    return this.turns.get(id) ?? [];
  }

  private goPast(id: string, holding: readonly ItemReadTurn[]): ItemReadTurn {
    const passed = holding.filter(({ handoff }) => !handoff.withdraw());
    for (const read of passed) read.supersede();
    const turn = this.take(id, false, passed);
    turn.handoff.send();
    return turn;
  }

  private take(id: string, isBackground: boolean, passed: readonly ItemReadTurn[]): ItemReadTurn {
    const turn: ItemReadTurn = new ItemReadTurn(isBackground, passed, () => {
      const others = this.holding(id).filter(other => other !== turn);
      if (others.length > 0) this.turns.set(id, others);
      else this.turns.delete(id);
      for (const waiter of this.waiters) if (waiter.id === id) waiter.wake();
    });
    this.turns.set(id, [...this.holding(id), turn]);
    return turn;
  }

  /** Waits until one of the running reads of the item has finished, or until `within` ms have passed. */
  private change(id: string, signal: AbortSignal, within: number): Promise<void> {
    return new Promise((resolve, reject) => {
      checkCancellation(signal);
      const wake = () => {
        clearTimeout(timer);
        signal.removeEventListener("abort", wake);
        this.waiters.delete(waiter);
        if (signal.aborted) reject(new CancellationError());
        else resolve();
      };
      const waiter = { id, wake };
      const timer = Number.isFinite(within) ? setTimeout(wake, within) : undefined;
      signal.addEventListener("abort", wake);
      this.waiters.add(waiter);
    });
  }
}

function patienceWith(holding: readonly ItemReadTurn[]): number {
  if (holding.length === 0) return 0;
  if (holding.some(turn => !turn.isBackground)) return Number.POSITIVE_INFINITY;
  return holding.some(turn => turn.handoff.isSent) ? ITEMS_JOIN_WAIT : STOPPED_READ_PATIENCE;
}
