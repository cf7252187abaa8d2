/**
 * Where the person's hand is. The row under it has been chosen by eye, and may be pressed at any time: what others have
 * changed in its list waits until the hand goes on.
 */
export class Hand {
  /** Done at once, or when the hand goes on. */
  away: Promise<void> = Promise.resolve();
  private goOn: (() => void) | null = null;

  constructor(private readonly notify: () => void) {}

  get isAtRow(): boolean {
    return this.goOn !== null;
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
