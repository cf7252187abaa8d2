/*
 * Checks how a pickup change and a schedule read deal with the service's answers, using a client
 * whose service replies with whatever the test queued. `sent` queues one answer, makes one change
 * and hands back the result with the recorded requests. The tests can thus check the outgoing
 * body, prove that nothing was sent, or look at the kind of failure.
 */
import { expect, test } from "vitest";
import { pickupAnswer, pickupOf } from "../../testing/records/pickups";
import { drivenClient } from "../../testing/service/plandrelClient";
import type { PickupRequest } from "./pickupRequest";
import { changePickup, readPickups } from "./pickupRoutes";

const HOLD: PickupRequest = { action: "hold", revision: 4, reason: " Balance due " };

/**
 * The `catch` turns a rejection into the outcome, so the caller must check fields that tell an
 * error from a pickup. The default pickup is at revision 4, as `HOLD` is; another revision would
 * be refused before sending.
 */
async function sent(status: number, answer: object | string, wish = HOLD) {
  const { client, service } = drivenClient();
  service.answer(status, answer);
  const outcome = await changePickup(client, "7", pickupOf(), wish).catch(error => error);
  return { outcome, requests: service.requests };
}

test("a hold goes out with its reason and the revision that the person saw", async () => {
  const { outcome, requests } = await sent(200, { pickup: pickupAnswer({ revision: 5, state: "held" }) });
  expect(outcome).toMatchObject({ revision: 5, state: "held" });
  const body = { action: "hold", salesorderId: "501", revision: 4, organizationId: "7", reason: "Balance due" };
  expect(JSON.parse(String(requests[0]?.body))).toEqual(body);
});

// Both cases throw in `checkedReason`, before `writeOnce` is reached: revision 3 doesn't match the
// shown 4, and a blank reason counts as none.
test.each([
  { what: "a pickup that has changed since", wish: { ...HOLD, revision: 3 }, says: "changed since you opened it" },
  { what: "a hold without a reason", wish: { ...HOLD, reason: " " }, says: "Say why this pickup is on hold" },
])("nothing is sent for $what", async ({ wish, says }) => {
  const { outcome, requests } = await sent(200, {}, wish);
  expect(outcome.message).toContain(says);
  expect(requests).toEqual([]);
});

// What matters is whether the change may have happened. The anchored patterns for 409 and 422 show
// that the service's sentence stands alone, while 503 adds the doubt. A 200 is also uncertain if
// it holds order 502 instead of 501, or no pickup.
test.each([
  {
    status: 409,
    answer: { error: "This order shipped." },
    failure: { kind: "conflict", message: /^This order shipped\.$/ },
  },
  { status: 503, answer: { error: "Busy." }, failure: { kind: "uncertain", message: /^Busy. .*couldn't tell/ } },
  {
    status: 200,
    answer: { pickup: pickupAnswer({ salesorderId: "502" }) },
    failure: { kind: "uncertain", message: /couldn't be read/ },
  },
  { status: 200, answer: {}, failure: { kind: "uncertain", message: /couldn't be read/ } },
  {
    status: 422,
    answer: { error: "This order shipped." },
    failure: { kind: "refused", message: /^This order shipped.$/ },
  },
  { status: 404, answer: "<p>Not found</p>", failure: { kind: "unsupported", message: /doesn't show pickups/ } },
])("$status with $answer is told apart", async ({ status, answer, failure: { kind, message } }) => {
  const { outcome } = await sent(status, answer);
  expect(outcome).toMatchObject({ kind, message: expect.stringMatching(message) });
});

// Each answer arrives with status 200 and is rejected by `pickupSchedule`: no organization,
// organization 8 instead of 7, and `pickups` that isn't an array.
test.each([{ pickups: [] }, { organizationId: "8", pickups: [] }, { organizationId: "7", pickups: {} }])(
  "no schedule is taken from %j",
  async answer => {
    const { client, service } = drivenClient();
    service.answer(200, answer);
    await expect(readPickups(client, "7")).rejects.toMatchObject({ kind: "unavailable" });
  },
);
