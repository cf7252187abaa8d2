import { stopwatch } from "../http/runtime";

/** Maximum ms between loading a list and showing it. After a longer delay, the list is loaded again. */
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
   * Loads a list, but returns it only when the pointer isn't over a row. This keeps rows from moving just before a
   * click.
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
