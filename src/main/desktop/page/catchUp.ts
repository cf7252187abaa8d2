import { type Answered, DRAWN, IF_GONE } from "../../../core/bridge/pageBridge";

/** An answer can have the page send the next thing: a sheet closes only once what was typed in it has been taken. */
const MOST_ANSWERS = 3;

interface Ways {
  /** Has the page draw a state at once. */
  draw(state: unknown): void;
  /** Waits for the state that knows of all that the page has sent, and has it drawn. */
  ask(): void;
}

/** Knows how far what a page shows is behind what it has sent. */
export class CatchUp {
  private sent = 0;
  private answered = 0;
  /** The number of the latest state. */
  private latest = 0;
  /** The page has it, and may not have drawn it yet. */
  private undrawn: unknown = null;
  /** What is typed now is for another window. */
  isLeaving = false;
  /** The window has come with it. What was typed for this one until then is in the next. */
  private isFirst = false;

  constructor(private readonly ways: Ways) {}

  intent(name: string): void {
    if (name !== IF_GONE && name !== DRAWN) this.sent += 1;
  }

  /** One that was overtaken tells nothing new. */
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

  /** Returns when the page shows what came of all that it has sent. */
  run(): void {
    if (this.isFirst) this.ways.ask();
    for (let answers = 0; answers < MOST_ANSWERS; answers += 1) {
      if (this.undrawn !== null) this.ways.draw(this.undrawn);
      const { answered } = this;
      if (answered >= this.sent) return;
      this.ways.ask();
      if (this.answered === answered) return; // Nothing new comes soon.
    }
  }
}
