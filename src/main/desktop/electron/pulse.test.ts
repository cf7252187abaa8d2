import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Pulse } from "./pulse";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("a page that answers no more is found some seconds after the state that stopped it", () => {
  const ask = vi.fn();
  const onStill = vi.fn();
  const pulse = new Pulse(ask, onStill);
  pulse.pushed();
  vi.advanceTimersByTime(60_000);
  expect(ask).not.toHaveBeenCalled(); // The page was still loading.

  pulse.begin();
  pulse.pushed();
  vi.advanceTimersByTime(1_000);
  pulse.pushed();
  pulse.answered();
  vi.advanceTimersByTime(1_000);
  expect(ask).toHaveBeenCalledTimes(2);
  pulse.answered();
  vi.advanceTimersByTime(60_000);
  expect([ask.mock.calls.length, onStill.mock.calls.length]).toEqual([2, 0]);

  pulse.pushed();
  vi.advanceTimersByTime(8_999);
  expect(onStill).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onStill).toHaveBeenCalledOnce();
});
