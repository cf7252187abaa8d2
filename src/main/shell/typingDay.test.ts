import { expect, test, vi } from "vitest";
import { TypingDay } from "../../testing/badDay/typingDay";
import { FORMS } from "../../testing/badDay/typingDayForms";

/** TYPING_DAYS=1-1000 runs these seeds instead of the default ones. */
const { TYPING_DAYS = "1-40" } = process.env;
const [first = 1, last = first] = TYPING_DAYS.split("-").map(Number);

test.each(Object.keys(FORMS))("each field takes what is written in it: %s", async name => {
  const day = new TypingDay(1, [name]);
  await day.begin();
  const deaf = await day.deafFields();
  vi.clearAllTimers();
  expect(deaf).toEqual([]);
});

test("what somebody writes stays where it was written until it is sent or they drop it", async () => {
  const faults: string[] = [];
  for (let seed = first; seed <= last; seed += 1) {
    const day = new TypingDay(seed);
    await day.begin();
    for (let step = 0; step < 40 && day.faults.length === 0; step += 1) await day.step();
    if (day.faults.length === 0) await day.end();
    vi.clearAllTimers();
    if (day.faults.length > 0) faults.push([`${seed}: ${day.faults.join("; ")}`, ...day.diary.slice(-30)].join("\n"));
  }
  expect(faults).toEqual([]);
});
