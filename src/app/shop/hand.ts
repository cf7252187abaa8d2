import { stopwatch } from "../http/runtime";

/** How old an answer may be that has waited for the hand, in milliseconds. */
const FRESH = 10_000;

/**
 * Where the person's hand is. The row under it has been chosen by eye, and may be pressed at any time: what others have
 * changed in its list waits until the hand goes on.
 */
export class Hand {
  /** Done at once, or when the hand goes on. */
  private away: Promise<void> = Promise.resolve();
  private goOn: (() => void) | null = null;

  constructor(private readonly notify: () => void) {}

  get isAtRow(): boolean {
    return this.goOn !== null;
  }

  /** Gives what `read` does, once it can be shown. By then it may be old, and is read anew. */
  async whenAway<Answer>(read: () => Promise<Answer>, signal: AbortSignal): Promise<Answer> {
    for (;;) {
      const answer = await read();
      const age = stopwatch();
      await this.away;
      if (age() < FRESH || signal.aborted) return answer;
    }
  }

  /** From one row to the next it isn't at any for a moment, and what has waited arrives. */
  move(isAtRow: boolean): void {
    this.goOn?.();
    this.goOn = null;
    this.notify();
    if (!isAtRow) return;
    this.away = new Promise(resolve => {
      this.goOn = resolve;
    });
  }
}
