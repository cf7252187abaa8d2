/** Global function of Node.js. Declared here because this folder is compiled without Node's types. */
declare function setImmediate(callback: () => void): unknown;

// Uses the global `setTimeout`, because Electron wakes up for it. A promise from "node:timers/promises" could resolve
// much later.

export function pause(milliseconds: number): Promise<void> {
  return new Promise(done => setTimeout(done, milliseconds));
}

/**
 * Resolves after all pending events have been handled. Uses no timer, because even the shortest one takes 16 ms on
 * Windows.
 */
export function nextTurn(): Promise<void> {
  return new Promise(done => setImmediate(done));
}
