import { expect, test, vi } from "vitest";
import { TypingDay } from "../../testing/badDay/typingDay";

test("what somebody types stays with its record until it is sent or they drop it", async () => {
  for (let seed = 1; seed <= 40; seed += 1) {
    const day = new TypingDay(seed);
    await day.begin();
    for (let step = 0; step < 40 && day.faults.length === 0; step += 1) await day.step();
    if (day.faults.length === 0) await day.end();
    vi.clearAllTimers();
    expect(day.faults, `${seed}:\n${day.diary.slice(-20).join("\n")}`).toEqual([]);
  }
});
