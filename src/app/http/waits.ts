/** Models never run in a page. */
declare function setImmediate(callback: () => void): unknown;

// Electron runs Node's timers only when it is woken, which it sees to for the global functions. A promise of
// "node:timers/promises" could wait until something else happens.

export function pause(milliseconds: number): Promise<void> {
  return new Promise(done => setTimeout(done, milliseconds));
}

/** Lets all else go first that is due. A timer would rest for 16 ms on Windows. */
export function nextTurn(): Promise<void> {
  return new Promise(done => setImmediate(done));
}
