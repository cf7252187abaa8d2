/** Declared here because the models, which run only in the main process, can't import Node's types. */
declare function setImmediate(callback: () => void): unknown;

// Electron reacts only to the global timers. A promise from "node:timers/promises" could wait until something else
// happens.

export function pause(milliseconds: number): Promise<void> {
  return new Promise(done => setTimeout(done, milliseconds));
}

/** Lets all pending events run first. Uses no timer, because a timer takes 16 ms on Windows. */
export function nextTurn(): Promise<void> {
  return new Promise(done => setImmediate(done));
}
