import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Toast } from "./toast";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("a newer toast stays for its full time", () => {
  const notify = vi.fn();
  const toast = new Toast(notify);
  toast.show("SKU copied");
  vi.advanceTimersByTime(1_000);
  toast.show("Description copied");
  vi.advanceTimersByTime(1_599);
  expect(toast.text).toBe("Description copied");
  vi.advanceTimersByTime(1);
  expect(toast.text).toBeNull();
  expect(notify).toHaveBeenCalledTimes(3);
});
