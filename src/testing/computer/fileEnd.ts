import { afterAll, vi } from "vitest";

/** The files of a worker share its globals and modules. What one has left running or replaced ends with it. */
const { setTimeout: start } = globalThis;
const waiting = new Set<NodeJS.Timeout>();

globalThis.setTimeout = Object.assign((...args: Parameters<typeof start>) => {
  const timer = start(...args);
  waiting.add(timer);
  return timer;
}, start);

afterAll(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  for (const timer of waiting) clearTimeout(timer);
  globalThis.setTimeout = start;
});
