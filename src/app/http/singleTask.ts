import { checkCancellation } from "../../core/http/http";
import { Task } from "./runtime";

/** Exactly one of these is called. For the first two the task is over already, so that they can start the next. */
interface Outcomes<Result> {
  readonly done: (result: Result) => void;
  readonly failed: (error: unknown) => void;
  readonly cancelled?: () => void;
}

/** One piece of work at a time. It counts as under way exactly until it has an outcome, whatever that is. */
export class SingleTask {
  private task: Task | null = null;

  get isUnderWay(): boolean {
    return this.task !== null;
  }

  /** Done when the work that is under way now has had its outcome. */
  get settled(): Promise<void> {
    return this.task?.done ?? Promise.resolve();
  }

  /** Cancels the work before it. */
  start<Result>(work: (signal: AbortSignal) => Promise<Result>, outcomes: Outcomes<Result>): void {
    this.cancel();
    this.task = new Task(async signal => {
      let land: () => void;
      try {
        checkCancellation(signal);
        const result = await work(signal);
        land = () => outcomes.done(result);
      } catch (error) {
        land = () => outcomes.failed(error);
      }
      if (signal.aborted) return outcomes.cancelled?.();
      this.task = null;
      land();
    });
  }

  cancel(): void {
    this.task?.cancel();
    this.task = null;
  }
}
