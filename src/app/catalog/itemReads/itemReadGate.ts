import { checkCancellation } from "../../../core/http/http";
import { CancellationError } from "../../../core/values/errors";

/** Ends the turn. Calling it again changes nothing. */
export type ItemReadTurn = () => void;

/**
 * One read of an item at a time, whoever asks. A reader sends its request only while it has the turn, and ends the turn
 * on every path: nothing expires by itself.
 */
export class ItemReadGate {
  /** The items that are being read, each with those that wait for it. */
  private readonly turns = new Map<string, Set<() => void>>();

  held(id: string): boolean {
    return this.turns.has(id);
  }

  waiting(id: string): number {
    return this.turns.get(id)?.size ?? 0;
  }

  async start(id: string, signal: AbortSignal): Promise<ItemReadTurn> {
    checkCancellation(signal);
    for (let waiters = this.turns.get(id); waiters; waiters = this.turns.get(id)) {
      await change(waiters, signal);
      checkCancellation(signal);
    }
    const waiters = new Set<() => void>();
    this.turns.set(id, waiters);
    return () => {
      if (this.turns.get(id) !== waiters) return;
      this.turns.delete(id);
      for (const wake of waiters) wake();
    };
  }
}

function change(waiters: Set<() => void>, signal: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    const wake = () => {
      signal.removeEventListener("abort", leave);
      resolve();
    };
    const leave = () => {
      waiters.delete(wake);
      reject(new CancellationError());
    };
    waiters.add(wake);
    signal.addEventListener("abort", leave, { once: true });
  });
}
