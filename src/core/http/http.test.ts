import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CancellationError } from "../values/errors";
import { sleep } from "./http";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("sleep ends after its time", async () => {
  const woke = vi.fn();
  void sleep(500, new AbortController().signal).then(woke);
  await vi.advanceTimersByTimeAsync(499);
  expect(woke).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(woke).toHaveBeenCalledOnce();
});

test.each([{ when: "before" }, { when: "during" }])("sleep fails when it is cancelled $when it", async ({ when }) => {
  const controller = new AbortController();
  if (when === "before") controller.abort();
  const slept = expect(sleep(500, controller.signal)).rejects.toThrow(CancellationError);
  controller.abort();
  await slept;
  expect(vi.getTimerCount()).toBe(0);
});
