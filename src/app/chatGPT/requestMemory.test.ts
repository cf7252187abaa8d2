import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { RequestMemory } from "./requestMemory";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each([
  { outcome: null, ok: false, note: "never confirmed it" },
  { outcome: { ok: true, note: "Added 1 × B30." }, ok: true, note: "already did this request" },
  { outcome: { ok: false, note: "The tour is open." }, ok: false, note: "so it wasn't tried again. The tour is open." },
])("a request that ended with $outcome isn't done again", ({ outcome, ok, note }) => {
  const memory = new RequestMemory();
  expect(memory.begin("a")).toBeNull();
  if (outcome) memory.finish("a", outcome);
  expect(memory.begin("a")).toEqual({ ok, note: expect.stringContaining(note) });
});

test("a request is forgotten after ten minutes, and no sooner to make room", () => {
  const memory = new RequestMemory();
  for (let place = 0; place < 500; place += 1) expect(memory.begin(String(place))).toBeNull();
  vi.advanceTimersByTime(600_000);
  expect(memory.begin("500")).toMatchObject({ ok: false, note: expect.stringContaining("has no room for another") });
  expect(memory.begin("0")).not.toBeNull();
  vi.advanceTimersByTime(1);
  expect([memory.begin("500"), memory.begin("0")]).toEqual([null, null]);
});
