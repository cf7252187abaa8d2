import { vi } from "vitest";

/**
 * Installs fake timers for models that have already run in real time. Continues `performance.now()`, which would
 * otherwise restart at 0 and put Zoho's last request into the future.
 */
export function goOnInFakeTime(now = Date.now()): void {
  const running = performance.now();
  vi.useFakeTimers();
  vi.advanceTimersByTime(running);
  vi.setSystemTime(now);
}

const { now } = performance;
let skipped = 0;

/** Advances the clock by 2 s, so that a shown message counts as read. */
export function aMomentLater(): void {
  skipped += 2_000;
  vi.spyOn(performance, "now").mockImplementation(() => now.call(performance) + skipped);
}
