import { type Answered, DRAWN, IF_GONE } from "../../../core/bridge/pageBridge";

/** Most states to wait for in a row. Drawing one can make the page send something again, for example when a sheet closes. */
const MOST_ANSWERS = 3;

interface Ways {
  draw(state: unknown): void;
  /** Waits for a state that includes everything the page has sent, and draws it. */
  ask(): void;
}

/** Knows if the page already shows the results of everything it has sent. */
export class CatchUp {
  private sent = 0;
  private answered = 0;
  /** Number of the latest state. */
  private latest = 0;
  /** State that the page has received but may not have drawn. Null if there is none. */
  private undrawn: unknown = null;
  /** True while typed characters belong to the window that is about to open. */
  isLeaving = false;
  /** True if the window was shown with the latest state. Characters typed just before that are in the next state. */
  private isFirst = false;

  constructor(private readonly ways: Ways) {}

  intent(name: string): void {
    if (name !== IF_GONE && name !== DRAWN) this.sent += 1;
  }

  /** Ignores a state that is older than the latest one. */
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

  /** Returns when the page shows the results of everything it has sent. */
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
