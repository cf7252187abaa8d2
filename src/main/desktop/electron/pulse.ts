/** For the page to draw what it was sent. In milliseconds. */
const DRAWS_FOR = 1_000;
const STEP = 2_000;
/** Steps without an answer. In few long ones, sleep of the computer would be taken for a page that stands still. */
const MOST = 4;

/** Notices a page that stands still, by asking it after each state. */
export class Pulse {
  private hasBegun = false;
  private isDue = false;
  private timer: NodeJS.Timeout | null = null;

  constructor(
    private readonly ask: () => void,
    private readonly onStill: () => void,
  ) {}

  /** The page listens. */
  begin(): void {
    this.hasBegun = true;
  }

  /** Another page comes in its place. */
  end(): void {
    this.hasBegun = false;
    this.stop();
  }

  /** The page has got something to draw. */
  pushed(): void {
    this.isDue = this.hasBegun;
    if (!this.isDue || this.timer) return;
    this.timer = setTimeout(() => {
      this.isDue = false;
      this.ask();
      this.wait(MOST);
    }, DRAWS_FOR);
  }

  /** Whatever comes from the page shows that it lives. */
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
      this.onStill();
    }, STEP);
  }

  private stop(): void {
    if (this.timer) clearTimeout(this.timer);
    this.timer = null;
  }
}
