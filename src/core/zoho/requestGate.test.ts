import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { sleep } from "../http/http";
import { type Admission, RequestGate, RequestHandoff } from "./requestGate";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** `ask` returns the time of the request in ms after the start, or the name of the error. */
function drivenGate() {
  const began = performance.now();
  const gate = new RequestGate(750, sleep, () => performance.now());
  const ask = (admission: Admission = {}) =>
    gate.pass(admission, async () => performance.now() - began).catch((error: Error) => error.name);
  return { gate, ask };
}

async function outcomes(asked: readonly Promise<unknown>[]) {
  await vi.runAllTimersAsync();
  return Promise.all(asked);
}

test("requests go an interval apart in their order, and at once after a rest", async () => {
  const { ask } = drivenGate();
  const asked = [ask(), ask(), ask()];
  await vi.advanceTimersByTimeAsync(3_500);
  expect(await outcomes([...asked, ask(), ask()])).toEqual([0, 750, 1_500, 3_500, 4_250]);
});

test("a request that is withdrawn or stopped leaves its slot to the next", async () => {
  const { gate, ask } = drivenGate();
  const [early, late, sent] = [new RequestHandoff(), new RequestHandoff(), new RequestHandoff()];
  const stop = new AbortController();
  early.withdraw();
  const asked = [ask({ handoff: early }), ask({ handoff: sent }), ask(stop), ask({ handoff: late }), ask(), ask()];
  await vi.advanceTimersByTimeAsync(100);
  stop.abort();
  expect([late.withdraw(), sent.withdraw(), gate.waiting]).toEqual([true, false, 3]);
  const stopped = "CancellationError";
  expect(await outcomes(asked)).toEqual([stopped, 0, stopped, stopped, 750, 1_500]);
});

test("a pause refuses those that wait and those that come, and is never shortened", async () => {
  const { gate, ask } = drivenGate();
  const asked = [ask(), ask()];
  gate.block(120_000, "write");
  gate.block(60_000, "write");
  await vi.advanceTimersByTimeAsync(119_999);
  asked.push(ask());
  await vi.advanceTimersByTimeAsync(1);
  expect(await outcomes([...asked, ask()])).toEqual([0, "ZohoRequestsPaused", "ZohoRequestsPaused", 120_000]);
});

test("what is most urgent goes first, and waits for no page, which make up for that", async () => {
  const { ask } = drivenGate();
  const asked = [ask({ urgency: "list" }), ask({ urgency: "list" }), ask({ urgency: "figure" })];
  await vi.advanceTimersByTimeAsync(100);
  asked.push(ask(), ask(), ask({ urgency: "write" }));
  expect(await outcomes(asked)).toEqual([0, 3_750, 3_000, 850, 1_600, 100]);
});

test("a limit stops only what is no more urgent than the request that has met it", async () => {
  const { gate, ask } = drivenGate();
  gate.block(60_000, "figure");
  const paused = "ZohoRequestsPaused";
  const asked = [ask({ urgency: "list" }), ask({ urgency: "figure" }), ask(), ask({ urgency: "write" })];
  expect(await outcomes(asked)).toEqual([paused, paused, 0, 750]);
});

test("after each limit lists leave more room to the company's other computers, for ten minutes", async () => {
  const { gate, ask } = drivenGate();
  const pages = () => outcomes([ask({ urgency: "list" }), ask({ urgency: "list" })]);
  gate.block(0, "list");
  gate.block(0, "list");
  expect(await pages()).toEqual([0, 3_000]);
  await vi.advanceTimersByTimeAsync(600_000);
  expect(await pages()).toEqual([603_000, 603_750]);
});
