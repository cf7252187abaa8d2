/*
 * Plays a simulated day from four seeds, up to 200 steps each, stopping at the first fault so the
 * diary's last 25 lines lead to it.
 */
import { expect, test } from "vitest";
import { LookDay } from "../../testing/badDay/lookDay";

test.each([6, 12, 29, 46])(
  "whatever files and answers get lost, no theme is gone without a question: %i",
  async seed => {
    const day = new LookDay(seed);
    await day.begin();
    for (let step = 0; step < 200 && day.faults.length === 0; step += 1) await day.step();
    if (day.faults.length === 0) await day.end();
    expect(day.faults, day.diary.slice(-25).join("\n")).toEqual([]);
  },
);
