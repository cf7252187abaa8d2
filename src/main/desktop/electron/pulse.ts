/** Ms that a page gets to draw new data before the app checks whether the page still responds. */
const DRAWS_FOR = 1_000;
const STEP = 2_000;
/** Number of `STEP` periods that a page has to respond. A single long period could expire while the computer sleeps. */
const MOST = 4;

/** Detects a frozen page by asking it to respond after each new state. */
export class Pulse {
  private hasBegun = false;
  private isDue = false;
  private timer: NodeJS.Timeout | null = null;

  constructor(
    private readonly ask: () => void,
    private readonly onFrozen: () => void,
  ) {}

  /** Starts checking whether the page is frozen. Called when the page is ready to respond. */
  begin(): void {
    this.hasBegun = true;
  }

  /** Stops checking whether the page is frozen. Called when the page has crashed or is frozen, until it is loaded again. */
  end(): void {
    this.hasBegun = false;
    this.stop();
  }

  /** Plans to check whether the page still responds. Called when the page was sent a new state. */
  pushed(): void {
    this.isDue = this.hasBegun;
    if (!this.isDue || this.timer) return;
    this.timer = setTimeout(() => {
      this.isDue = false;
      this.ask();
      this.wait(MOST);
    }, DRAWS_FOR);
  }

  /** Ends the current check. Called when the page has sent a message, which shows that it isn't frozen. */
  answered(): void {
    this.stop();
    if (this.isDue) this.pushed();
  }

  private wait(steps: number): void {
    this.timer = setTimeout(() => {
      if (steps > 1) {
        this.wait(steps - 1);
        return;
      }
      this.end();
      this.onFrozen();
    }, STEP);
  }

  private stop(): void {
    if (this.timer) clearTimeout(this.timer);
    this.timer = null;
  }
}
