import { vi } from "vitest";

/**
 * Fake timers for models that have already run in real time. The clock that measures spans would otherwise begin anew, and
 * Zoho would have been asked last in a future as far off as the worker is old.
 */
export function goOnInFakeTime(now = Date.now()): void {
  const running = performance.now();
  vi.useFakeTimers();
  vi.advanceTimersByTime(running);
  vi.setSystemTime(now);
}

/** Long enough for somebody to have read what is said. */
export function aMomentLater(): void {
  const now = performance.now.bind(performance);
  vi.spyOn(performance, "now").mockImplementation(() => now() + 2_000);
}
