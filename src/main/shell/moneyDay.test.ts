import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { MoneyDay } from "../../testing/badDay/moneyDay";

beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(2026, 0, 15, 15) }));
afterEach(() => void vi.useRealTimers());

/** Of each guard that somebody might take away, one of these days knows. */
const DAYS = [5, 10, 18, 22, 44];

test.each(DAYS)("nobody is asked for more than they owe, and nothing is given twice: %i", async seed => {
  const day = new MoneyDay(seed);
  await day.begin();
  for (let step = 0; step < 300 && day.faults.length === 0; step += 1) await day.step();
  expect(day.faults, day.diary.slice(-20).join("\n")).toEqual([]);
});
