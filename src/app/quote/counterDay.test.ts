import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CounterDay } from "../../testing/badDay/counterDay";

beforeEach(() => {
  vi.spyOn(console, "error").mockReturnValue();
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 15, 15) });
});
afterEach(() => void vi.useRealTimers());

/** The last four go through the demo, or choose somebody else for a quote that waited. */
test.each([1, 2, 3, 2325, 2707, 2840, 3311])(
  "each customer gets exactly what they asked for, whatever fails behind the next one: %i",
  async seed => {
    const day = new CounterDay(seed);
    await day.begin();
    for (let served = 0; served < 6; served += 1) await day.serve();
    await day.end();
    expect(day.made, day.diary.join("\n")).toEqual(day.asked);
  },
);
