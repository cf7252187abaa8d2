import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { MoneyDay } from "../../testing/badDay/moneyDay";

beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(2026, 0, 15, 15) }));
afterEach(() => void vi.useRealTimers());

const REFUNDS = ["to give a cabinet back"];
/** Of each guard that somebody might take away, one of these days knows. On some there are only refunds. */
const DAYS = [{ seed: 5 }, { seed: 10 }, { seed: 44 }, { seed: 14, wishes: REFUNDS }, { seed: 23, wishes: REFUNDS }];

test.each(DAYS)(
  "nobody is asked for more than they owe, and nothing is given twice: $seed",
  async ({ seed, wishes }) => {
    const day = new MoneyDay(seed, wishes);
    await day.begin();
    for (let step = 0; step < 300 && day.faults.length === 0; step += 1) await day.step();
    expect(day.faults, day.diary.slice(-20).join("\n")).toEqual([]);
  },
);
