/*
 * Plays a HandDay for four seeds, at most six steps each, on a fake clock with a fixed start, and
 * stops at the first fault to keep the end of the diary relevant.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { HandDay } from "../../testing/badDay/handDay";

beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(2026, 0, 15, 15) }));
afterEach(() => void vi.useRealTimers());

test.each([1, 2, 15, 98])("a press does what was aimed at, however long the hand has rested: %i", async seed => {
  const day = new HandDay(seed);
  await day.begin();
  for (let step = 0; step < 6 && day.faults.length === 0; step += 1) await day.step();
  expect(day.faults, day.diary.slice(-12).join("\n")).toEqual([]);
});
