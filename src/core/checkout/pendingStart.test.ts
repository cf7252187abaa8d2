import { expect, test } from "vitest";
import { isUUID } from "../values/text";
import { PendingStart } from "./pendingStart";
import { StartOutcome } from "./startOutcome";

const read = (beganAt: number) => ({ number: 1, beganAt });
const unknown = StartOutcome.ofLostLookUp(false);

test("a Start carries the last one's key until that one's outcome is known", () => {
  const first = PendingStart.begin(PendingStart.none);
  const { operationKey } = first;
  expect(isUUID(operationKey) && operationKey === operationKey.toLowerCase()).toBe(true);
  const neverArrived = PendingStart.after(first, operationKey, StartOutcome.ofLostLookUp(true), 0);
  expect(PendingStart.begin(neverArrived)).toEqual(first);
  const refused = { next: "over", keepsKey: false, problem: null } as const;
  expect(PendingStart.after(first, "another", refused, 0)).toBe(first);
  expect(PendingStart.begin(PendingStart.after(first, operationKey, refused, 0)).operationKey).not.toBe(operationKey);
});

test.each([
  { what: "a read too early", began: 121_999, hasSale: false, held: true, keepsKey: true },
  { what: "a read two minutes after the Start ended", began: 122_000, hasSale: false, held: false, keepsKey: true },
  { what: "the sale, at any time", began: 5_000, hasSale: true, held: false, keepsKey: false },
])("a Start of which nobody can tell holds the next one back: $what", ({ began, hasSale, held, keepsKey }) => {
  const begun = PendingStart.begin(PendingStart.none);
  const pending = PendingStart.after(begun, begun.operationKey, unknown, 2_000);
  expect(pending.heldUntil).toBe(122_000);
  const after = PendingStart.afterRead(pending, read(began), hasSale);
  expect([after.heldUntil !== null, after.operationKey === begun.operationKey]).toEqual([held, keepsKey]);
});

test("the service is asked less and less often, and after ten minutes no more", () => {
  expect([0, 1, 2, 4, 5, 50].map(PendingStart.waitAfter)).toEqual([3_000, 6_000, 12_000, 48_000, 60_000, 60_000]);
  expect([599_999, 600_000].map(now => PendingStart.hasStalled(0, now))).toEqual([false, true]);
});
