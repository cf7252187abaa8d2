import { beforeEach, expect, test, vi } from "vitest";
import { CustomerDay } from "../../testing/badDay/customerDay";

beforeEach(() => void vi.spyOn(console, "error").mockReturnValue());

/** Random days, chosen so that removing any safeguard makes at least one of them fail. */
const DAYS = [
  ...[35, 37, 145, 204, 219].map(seed => ({ seed, hasColleague: false })),
  ...[6, 104].map(seed => ({ seed, hasColleague: true })),
];

test.each(DAYS)("on a bad day a new customer is made once, with one deal and one quote: %o", async at => {
  const day = new CustomerDay(at.seed, at.hasColleague);
  await day.begin();
  for (let step = 0; step < 40 && !day.isDone; step += 1) await day.step();
  await day.end();
  expect([day.isDone, day.made], day.diary.join("\n")).toEqual([true, { leads: 1, customers: 1, deals: 1, quotes: 1 }]);
});
