import { isCancellation } from "../../core/values/errors";

/** Background work that can be cancelled: its signal aborts, and the work ends at its next wait. */
export class Task {
  /** Completes when the work has ended, however it ended. */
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
    await null; // lets the owner keep the task before its work begins
    try {
      await work(this.signal);
    } catch (error) {
      if (!isCancellation(error)) console.error(error);
    }
  }
}

let latest = 0;

/**
 * A number greater than all that this process has given before, for a request as it begins and for whatever ends one. Answers
 * come in any order: whoever has heard a newer one drops what an older says.
 */
export function generation(): number {
  latest += 1;
  return latest;
}

/** Models read the time only here, in milliseconds since 1970. */
export const clock = { now: (): number => Date.now() };

/** Whether a time was less than a span ago. One that lies ahead of the clock counts as long ago. */
export function isWithin(time: number, span: number, now = clock.now()): boolean {
  return time <= now && now - time < span;
}

/** Gives the milliseconds since now, whatever is done to the computer's clock meanwhile. */
export function stopwatch(): () => number {
  const began = performance.now();
  return () => performance.now() - began;
}
