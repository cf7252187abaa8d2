import { type Answered, DRAWN, IF_GONE } from "../../../core/bridge/pageBridge";

/**
 * Maximum number of requests for new data before the page handles a key. Drawing one response can make another request
 * necessary.
 */
const MOST_ANSWERS = 3;

interface Ways {
  draw(state: unknown): void;
  /** Requests the latest state from the main process and draws it. The page is blocked until then. */
  ask(): void;
}

/** Updates the page before it handles a key press, so that it shows the results of everything that the user did before. */
export class CatchUp {
  private sent = 0;
  private answered = 0;
  /** Sequence number of the latest state. */
  private latest = 0;
  /** State that the page has received but may not have drawn. Null if there is none. */
  private undrawn: unknown = null;
  /** True while another window is about to open. Characters typed meanwhile belong to that window. */
  isLeaving = false;
  /**
   * True if the main process waits for the latest state to be drawn. It may lack the last typed characters, so `run`
   * requests a newer one.
   */
  private isFirst = false;

  constructor(private readonly ways: Ways) {}

  intent(name: string): void {
    if (name !== IF_GONE && name !== DRAWN) this.sent += 1;
  }

  /**
   * Stores a new state from the main process, unless it is older than the latest one. `isDue` is true if the page draws
   * the state at once.
   */
  state(state: unknown, isDue: boolean): void {
    const told: Answered = state ?? {};
    const { answered = this.sent, sent = this.latest, isAwaited = false, isLeaving = false } = told;
    if (sent < this.latest) return;
    this.latest = sent;
    this.answered = answered;
    this.isLeaving = isLeaving;
    this.isFirst = isAwaited;
    this.undrawn = isDue ? null : state;
  }

  /**
   * Draws new states until they include the results of all messages that the page has sent. Gives up after a few
   * requests.
   */
  run(): void {
    if (this.isFirst) this.ways.ask();
    for (let answers = 0; answers < MOST_ANSWERS; answers += 1) {
      if (this.undrawn !== null) this.ways.draw(this.undrawn);
      const { answered } = this;
      if (answered >= this.sent) return;
      this.ways.ask();
      if (this.answered === answered) return; // There was no progress, so waiting again won't help.
    }
  }
}
