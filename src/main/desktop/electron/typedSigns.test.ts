import { EventEmitter } from "node:events";
import type { WebContents } from "electron";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { TypedSigns } from "./typedSigns";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const press = (key: string, held = {}) => ({ type: "keyDown", key, control: false, alt: false, meta: false, ...held });

test.each([
  { what: "nothing", keys: [], told: 0, isReady: true },
  { what: "keys that type nothing", keys: [press("Enter"), press("h", { control: true })], told: 0, isReady: true },
  { what: "letters that the page has told of", keys: [press("a"), press("b")], told: 2, isReady: true },
  { what: "a letter on its way", keys: [press("a"), press("b")], told: 1, isReady: false },
])("after $what, the next window comes at once: $isReady", ({ keys, told, isReady }) => {
  const page = new EventEmitter();
  const signs = new TypedSigns(page as WebContents);
  for (const key of keys) page.emit("before-input-event", {}, key);
  for (let count = 0; count < told; count += 1) signs.reported();
  const come = vi.fn();
  signs.onceTold(come);
  expect(come).toHaveBeenCalledTimes(isReady ? 1 : 0);
  vi.runAllTimers(); // After a timeout, because the page may have stopped responding.
  expect(come).toHaveBeenCalledTimes(1);
});
