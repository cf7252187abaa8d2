import { checkCancellation } from "../../core/http/http";
import { Task } from "./runtime";

/** Callbacks for the outcome of a task. At most one is called. `done` and `failed` may start the next task. */
interface Outcomes<Result> {
  readonly done: (result: Result) => void;
  readonly failed: (error: unknown) => void;
  readonly cancelled?: () => void;
}

/** Runs one task at a time. Starting another cancels the current task. */
export class SingleTask {
  private task: Task | null = null;

  get isUnderWay(): boolean {
    return this.task !== null;
  }

  /** Resolves when the current task has ended and its callback was called. */
  get settled(): Promise<void> {
    return this.task?.done ?? Promise.resolve();
  }

  start<Result>(work: (signal: AbortSignal) => Promise<Result>, outcomes: Outcomes<Result>): void {
    this.cancel();
    this.task = new Task(async signal => {
      let report: () => void;
      try {
        checkCancellation(signal);
        const result = await work(signal);
        report = () => outcomes.done(result);
      } catch (error) {
        report = () => outcomes.failed(error);
      }
      if (signal.aborted) return outcomes.cancelled?.();
      this.task = null;
      report();
    });
  }

  cancel(): void {
    this.task?.cancel();
    this.task = null;
  }
}
