import { stopwatch } from "../http/runtime";

/** Maximum age, in ms, of an answer that was held back while the pointer was over a row. */
const FRESH = 10_000;

/** Delays list updates while the pointer is over a row with buttons, so that no row moves just before a click. */
export class Hand {
  /** Resolves when the pointer leaves the row. Already resolved if the pointer isn't over a row. */
  private away: Promise<void> = Promise.resolve();
  private goOn: (() => void) | null = null;

  constructor(private readonly notify: () => void) {}

  get isAtRow(): boolean {
    return this.goOn !== null;
  }

  /**
   * Returns the result of `read` once the pointer has left the row. Calls `read` again if the result is more than 10 s
   * old by then.
   */
  async whenAway<Answer>(read: () => Promise<Answer>, signal: AbortSignal): Promise<Answer> {
    for (;;) {
      const answer = await read();
      const age = stopwatch();
      await this.away;
      if (age() < FRESH || signal.aborted) return answer;
    }
  }

  /** Moving straight from one row to another also releases the delayed updates. */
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
