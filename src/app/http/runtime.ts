import { isCancellation } from "../../core/values/errors";

/** Background work that can be cancelled through an abort signal. */
export class Task {
  /** Resolves when the work has ended, even if it failed or was cancelled. */
  readonly done: Promise<void>;
  private readonly controller = new AbortController();

  constructor(work: (signal: AbortSignal) => Promise<unknown>) {
    this.done = this.run(work);
  }

  get signal(): AbortSignal {
    return this.controller.signal;
  }

  get isCancelled(): boolean {
    return this.signal.aborted;
  }

  cancel(): void {
    this.controller.abort();
  }

  private async run(work: (signal: AbortSignal) => Promise<unknown>): Promise<void> {
    await null; // Lets the caller store the task before its work begins.
    try {
      await work(this.signal);
    } catch (error) {
      if (!isCancellation(error)) console.error(error);
    }
  }
}

let latest = 0;

/** Returns a higher number at each call. Requests are numbered with it, so that a late response can't replace newer data. */
export function generation(): number {
  latest += 1;
  return latest;
}

/** Current time in ms since 1970. Tests can replace it. */
export const clock = { now: (): number => Date.now() };

/** True if less than `span` ms have passed since `time`. False if `time` is in the future. */
export function isWithin(time: number, span: number, now = clock.now()): boolean {
  return time <= now && now - time < span;
}

/** Returns a function that measures the ms since `stopwatch` was called. Changes of the computer's clock have no effect. */
export function stopwatch(): () => number {
  const began = performance.now();
  return () => performance.now() - began;
}
