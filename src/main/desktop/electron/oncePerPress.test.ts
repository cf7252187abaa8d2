/*
 * Replays the times of shortcut reports, in ms, on a fake clock and counts how often the action
 * runs.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { oncePerPress } from "./oncePerPress";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

// In the last row, 500 counts as the first repeat, and 533 and 566 follow closely. 900 comes 334
// ms later and no report follows within 110 ms, so it counts as a press, as do 0 and 3,000.
test.each([
  {
    what: "held for a second",
    at: [0, 500, 533, 566, 600, 633, 666, 700, 733, 766, 800, 833, 866, 900, 933],
    presses: 1,
  },
  { what: "held where Windows repeats early", at: [0, 250, 283, 316, 350], presses: 1 },
  { what: "held where Windows repeats slowly", at: [0, 1_000, 1_100, 1_200, 1_300], presses: 1 },
  { what: "held while the computer is busy", at: [0, 500, 533, 720, 721, 722, 733, 766], presses: 1 },
  { what: "pressed thrice, as fast as fingers go", at: [0, 60, 120], presses: 3 },
  { what: "pressed twice, and then held", at: [0, 150, 650, 683, 716], presses: 2 },
  { what: "pressed twice without a hurry", at: [0, 600], presses: 2 },
  { what: "held, and then pressed", at: [0, 500, 533, 566, 900, 3_000], presses: 3 },
])("the shortcut $what counts $presses times", ({ at, presses }) => {
  const action = vi.fn();
  const report = oncePerPress(action);
  for (const time of at) setTimeout(report, time);
  // Also runs the timers that `report` itself starts, which a doubtful last report needs to be
  // counted.
  vi.runAllTimers();
  expect(action).toHaveBeenCalledTimes(presses);
});
