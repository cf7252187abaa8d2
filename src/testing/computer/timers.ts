import { setImmediate } from "node:timers/promises";

/** The app lets others rest for so long at most before it does something: while somebody types, for instance. In milliseconds. */
const REST = 250;

const { setTimeout: start, clearTimeout: stop } = globalThis;
/** What each timer of this process will do. */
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

/** Whatever still waits never comes. */
export function endTimers(): void {
  for (const timer of waiting.keys()) stop(timer);
  waiting.clear();
  Object.assign(globalThis, { setTimeout: start, clearTimeout: stop });
}

/** For whoever waits until the app has done something: it has no reason to rest before it. */
export async function nextTurn(): Promise<void> {
  await setImmediate();
  for (const [timer, { delay, run }] of waiting) {
    if (delay > REST) continue;
    stop(timer);
    run();
  }
}
