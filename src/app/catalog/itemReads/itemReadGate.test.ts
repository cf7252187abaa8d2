/*
 * Checks the locking rules on fake timers, so that waits of many seconds pass at once and can be
 * measured to the millisecond. Each test takes turns from a new gate, lets time pass, and ends the
 * turns directly or by a timer. The signal that the tests share is never aborted.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CancellationError } from "../../../core/values/errors";
import { ItemReadGate, type ItemReadTurn } from "./itemReadGate";

const { signal } = new AbortController();

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Returns the value of a promise and the milliseconds it took. */
async function outcome<Value>(wish: Promise<Value>): Promise<readonly [Value, number]> {
  const began = Date.now();
  // The time is taken when the promise resolves, so the rest of the minute that passes on the next
  // line isn't counted.
  const timed = wish.then(value => [value, Date.now() - began] as const);
  await vi.advanceTimersByTimeAsync(60_000);
  return timed;
}

test("readers of one item go one after the other, however long, and one that leaves takes no turn", async () => {
  const gate = new ItemReadGate();
  const leaving = new AbortController();
  const first = await gate.start("1", signal);
  const [left, second, third] = [gate.start("1", leaving.signal), gate.start("1", signal), gate.start("1", signal)];
  (await gate.start("2", signal)).end();
  leaving.abort();
  await expect(left).rejects.toBeInstanceOf(CancellationError);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(gate.waiting("1")).toBe(2);

  first.end();
  const { end } = await second;
  // This turn has already left the item's list, so the repeated call can't unlock the second
  // reader's turn. It only wakes the third reader, which finds the item held and waits again.
  first.end();
  await vi.advanceTimersByTimeAsync(0);
  expect([gate.held("1"), gate.waiting("1")]).toEqual([true, 1]);
  end();
  (await third).end();
  expect(gate.held("1")).toBe(false);
});

test.each([
  { what: "is withdrawn if it hasn't gone", isSent: false, endsAfter: 9_000, waited: 1_000, superseded: false },
  { what: "is joined if it ends soon", isSent: true, endsAfter: 2_000, waited: 2_000, superseded: false },
  { what: "is superseded if it stalls", isSent: true, endsAfter: 9_000, waited: 3_000, superseded: true },
])("a background read $what", async ({ isSent, endsAfter, waited, superseded }) => {
  const gate = new ItemReadGate();
  const background = (await gate.startUnless("1", signal, () => true)) as ItemReadTurn;
  if (isSent) background.handoff.send();
  setTimeout(background.end, endsAfter);
  // The wait depends on the handoff: 1,000 ms for an unsent request, 3,000 ms for a sent one. A
  // sent read that ends after 2,000 ms frees the item earlier, so nothing is passed.
  const [turn, after] = await outcome(gate.start("1", signal));
  expect([after, turn.wentPastSentRead, background.superseded]).toEqual([waited, superseded, superseded]);
  // A withdrawn handoff must refuse to send, or the replaced read would still reach Zoho.
  expect(background.handoff.send()).toBe(isSent);
});

test("a read that was passed holds the item until it ends", async () => {
  const gate = new ItemReadGate();
  const stalled = (await gate.startUnless("1", signal, () => true)) as ItemReadTurn;
  stalled.handoff.send();
  const [turn] = await outcome(gate.start("1", signal));
  expect(await outcome(gate.passedReadsEnded("1", turn, signal, 3_000))).toEqual([false, 3_000]);
  turn.end();
  // Ending the newer turn doesn't free the item, because the stalled read is still in its list.
  expect(await outcome(gate.startUnless("1", signal, () => true, 5_000))).toEqual([null, 5_000]);
  expect(await outcome(gate.startUnless("1", signal, () => false))).toEqual([null, 0]);
  setTimeout(stalled.end, 500);
  expect(await outcome(gate.passedReadsEnded("1", turn, signal, 3_000))).toEqual([true, 500]);
  expect([gate.held("1"), vi.getTimerCount()]).toEqual([false, 0]);
});
