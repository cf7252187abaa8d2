/*
 * Checks with fake timers how long `QuitWait` holds a quit back. `hold` returns true while the
 * quit has to wait, then calls `quitAgain` once the work has ended or the limit is reached; the
 * quit repeated from there gets false.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { sleep } from "../../core/http/http";
import { QuitWait } from "./quitWait";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const never = new Promise(() => {});
const failsAfter = async (milliseconds: number) => {
  await sleep(milliseconds);
  throw new Error("The link could not be stopped.");
};

// `work` is a function, so its timers start under the fake clock. In the last row the failure
// after 100 ms doesn't cut the wait short: the other piece takes 300 ms.
test.each([
  { what: "never settles", work: () => [never, null], after: 2_000 },
  { what: "fails", work: () => [failsAfter(100), null], after: 100 },
  { what: "settles piece by piece", work: () => [sleep(300), failsAfter(100)], after: 300 },
])("a quit waits $after ms for work that $what", async ({ work, after }) => {
  const wait = new QuitWait();
  const start = vi.fn(work);
  const quitAgain = vi.fn(() => expect(wait.hold(start, 2_000, quitAgain)).toBe(false));
  expect(wait.hold(start, 2_000, quitAgain)).toBe(true);
  // Quitting again during the wait is held as well, without starting the work anew.
  expect(wait.hold(start, 2_000, quitAgain)).toBe(true);

  await vi.advanceTimersByTimeAsync(after - 1);
  expect(quitAgain).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(quitAgain).toHaveBeenCalledOnce();

  // Goes beyond the limit of 2,000 ms, which must not cause a second quit.
  await vi.advanceTimersByTimeAsync(5_000);
  expect(quitAgain).toHaveBeenCalledOnce();
  expect(start).toHaveBeenCalledOnce();
});

test("a quit with nothing to wait for goes ahead, and a later one asks again", () => {
  const wait = new QuitWait();
  expect(wait.hold(() => [null, null], 2_000, vi.fn())).toBe(false);
  expect(wait.hold(() => [never], 2_000, vi.fn())).toBe(true);
});
