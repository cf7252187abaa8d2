/*
 * Plays a BadDay for each of three seeds, for up to 300 steps, and stops at the first fault so
 * that the last 20 diary lines show what led to it.
 */
import { expect, test } from "vitest";
import { BadDay } from "../../testing/badDay/badDay";

test.each([2, 3, 4])(
  "whatever people do while all else fails, nothing breaks, hangs or is done twice: %i",
  async seed => {
    const day = new BadDay(seed);
    await day.begin();
    for (let step = 0; step < 300 && day.faults.length === 0; step += 1) await day.step();
    if (day.faults.length === 0) await day.end();
    expect(day.faults, day.diary.slice(-20).join("\n")).toEqual([]);
  },
);
