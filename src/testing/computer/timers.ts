import { setImmediate } from "node:timers/promises";

/** Longest pause in ms that the app makes on purpose, for example while the user types. */
const REST = 250;

const { setTimeout: start, clearTimeout: stop } = globalThis;
const waiting = new Map<NodeJS.Timeout, { readonly delay: number; run(): void }>();

export function watchTimers(): void {
  const watched = (work: (...args: unknown[]) => void, delay = 0, ...args: unknown[]) => {
    const run = () => {
      waiting.delete(timer);
      work(...args);
    };
    const timer = start(run, delay);
    waiting.set(timer, { delay, run });
    return timer;
  };
  globalThis.setTimeout = Object.assign(watched, start) as typeof start;
  globalThis.clearTimeout = timer => {
    waiting.delete(timer as NodeJS.Timeout);
    stop(timer);
  };
}

export function endTimers(): void {
  for (const timer of waiting.keys()) stop(timer);
  waiting.clear();
  Object.assign(globalThis, { setTimeout: start, clearTimeout: stop });
}

/** Lets the app do its pending work. Runs its deliberate pauses at once, so tests needn't wait for them. */
export async function nextTurn(): Promise<void> {
  await setImmediate();
  for (const [timer, { delay, run }] of waiting) {
    if (delay > REST) continue;
    stop(timer);
    run();
  }
}
