import { stopwatch } from "../http/runtime";

/** Maximum age in ms of a loaded list that waits until the pointer has left a row. Older lists are loaded again. */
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
   * Calls `read`, and returns its result once the pointer has left the row. If the pointer stays for more than 10 s,
   * calls `read` again.
   */
  async whenAway<Answer>(read: () => Promise<Answer>, signal: AbortSignal): Promise<Answer> {
    for (;;) {
      const answer = await read();
      const age = stopwatch();
      await this.away;
      if (age() < FRESH || signal.aborted) return answer;
    }
  }

  /** Shows delayed list updates when the pointer leaves a row, even if it moves straight to another row. */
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
