import { expect, test } from "vitest";
import { actionOf, CLAIMED, claimOf, itemAnswer, saleAnswer } from "../../../testing/records/squareSales";
import { drivenClient } from "../../../testing/service/plandrelClient";
import type { JSONObject } from "../../values/json";
import { heldAfter } from "./heldAfter";
import { HoldEnd } from "./holdEnd";
import { readOperation } from "./operationStatus";
import { sendHeld } from "./sendHeld";
import { SquareHold } from "./squareHold";
import { SquareHolds } from "./squareHolds";

const KEEPS_OPERATIONS = { ...SquareHolds.none, operations: true };
const DONE = { sale: saleAnswer(CLAIMED) };
const BEGUN = { sale: saleAnswer() };
const OTHER = { operation: { key: "another", state: "succeeded" } };
const IN_DOUBT = "couldn't tell whether";

/** Client that gets this response. `state` is the state of the hold's operation, or null to leave the operation out. */
function answered(hold: SquareHold, status: number, state: string | null, body: JSONObject) {
  const { client, service } = drivenClient();
  const operation = { key: hold.request?.operationKey.toUpperCase(), state, result: body.result };
  service.answer(status, { ...(state !== null && { operation }), ...body });
  return client;
}

const refusal = (code: string, more: JSONObject = {}) => ({ code, error: "No.", ...more });

/** Responses to a claim, with the state of the hold afterwards and the notice in its row. */
test.each<[status: number, operation: string | null, body: JSONObject, held: string, notice?: string]>([
  [200, "succeeded", DONE, "over"],
  [200, "succeeded", BEGUN, "unconfirmed", "still being recorded"],
  [200, "pending", BEGUN, "pending"],
  [200, "queued", BEGUN, "unknown"],
  [200, null, { ...DONE, ...OTHER }, "unknown"],
  [200, null, DONE, "unconfirmed"],
  [200, null, BEGUN, "unknown", "still being recorded"],
  [200, "succeeded", { sale: saleAnswer({ ...CLAIMED, paymentId: "pay-2" }) }, "unknown", "couldn't be read"],
  [409, null, refusal("sale_claimed", OTHER), "unknown"],
  [409, "failed", refusal("operation_in_progress"), "pending"],
  [409, null, refusal("operation_in_progress"), "pending"],
  [409, "failed", refusal("operation_interrupted"), "interrupted"],
  [502, "failed", refusal("operation_outcome_unknown"), "uncertain"],
  [503, null, refusal("operations_draining"), "draining", "paused on the Plandrel"],
  [503, null, refusal("undo_starting"), "over", "just restarted"],
  [409, null, refusal("operation_key_reused"), "over", "had used for something else"],
  [409, null, refusal("expected_mismatch"), "over", "changed since you last saw it"],
  [409, null, refusal("sale_busy"), "not_received", "No."],
  [409, "pending", refusal("books"), "pending"],
  [409, "uncertain", refusal("books"), "uncertain"],
  [409, "succeeded", refusal("books"), "unknown"],
  [409, "failed", refusal("books"), "over", "No."],
  [502, "failed", refusal("books"), "over", "No."],
  [409, "queued", refusal("books"), "unknown"],
  [500, null, {}, "unknown", IN_DOUBT],
  [503, null, refusal("busy"), "unknown", IN_DOUBT],
  [408, null, {}, "unknown", IN_DOUBT],
  [403, null, refusal("role"), "over", "No."],
])("a claim is answered with %i, operation %s, %j: %s", async (status, operation, body, held, notice) => {
  const hold = claimOf();
  const holds = SquareHolds.with(SquareHolds.none, hold);
  const sent = await sendHeld(answered(hold, status, operation, body), "7", hold, () => null);
  const end = HoldEnd.ofSent(hold, sent, holds, true);
  expect(heldAfter(holds, hold, end, 1, 0).byKey.get(hold.key)?.state ?? "over").toBe(held);
  expect(end.notice ?? "nothing").toContain(notice ?? "nothing");
});

test("a plain refusal leaves a claim in doubt where the service is known to keep operations", async () => {
  const hold = claimOf();
  const sent = await sendHeld(answered(hold, 403, null, refusal("role")), "7", hold, () => null);
  expect(HoldEnd.ofSent(hold, sent, KEEPS_OPERATIONS, true).next).toBe("unknown");
});

test("a claim that is done stays held when the sign-in has changed meanwhile", async () => {
  const hold = claimOf();
  const sent = await sendHeld(answered(hold, 200, "succeeded", DONE), "7", hold, () => null);
  expect(HoldEnd.ofSent(hold, sent, KEEPS_OPERATIONS, false).next).toBe("unconfirmed");
});

/** Responses to a question about a claim in the state `from`, with its state afterwards and the notice in its row. */
test.each<
  [status: number, operation: string | null, body: JSONObject, from: SquareHold["state"], held: string, notice?: string]
>([
  [200, "succeeded", { result: DONE }, "unknown", "over"],
  [200, "succeeded", { result: BEGUN }, "unknown", "unconfirmed", "still being recorded"],
  [200, "succeeded", {}, "unknown", "unconfirmed", "couldn't confirm"],
  [200, "failed", { result: { error: "Paid." } }, "pending", "over", "Paid."],
  [200, "failed", { result: { code: "expected_mismatch" } }, "unknown", "over", "changed since"],
  [200, "failed", {}, "unknown", "over", "refused this"],
  [200, "pending", {}, "unknown", "pending"],
  [200, "interrupted", {}, "pending", "interrupted"],
  [502, "uncertain", refusal("books"), "unknown", "uncertain"],
  [200, "queued", {}, "unknown", "unavailable"],
  [200, null, OTHER, "unknown", "unavailable"],
  [404, "unknown", refusal("operation_unknown"), "unknown", "not_received"],
  [404, "unknown", refusal("operation_unknown"), "pending", "uncertain"],
  [404, null, refusal("operation_unknown", OTHER), "unknown", "unavailable"],
  [404, null, refusal("operation_unknown"), "unknown", "unavailable"],
  [500, null, {}, "unknown", "unavailable"],
  [500, null, {}, "uncertain", "uncertain"],
  [405, null, {}, "unknown", "unavailable"],
])("asked about a claim, the service says %i, operation %s, %j: from %s to %s", async (...row) => {
  const [status, operation, body, state, held, notice] = row;
  const hold: SquareHold = { ...claimOf(), state };
  const holds = SquareHolds.with(KEEPS_OPERATIONS, hold);
  const end = HoldEnd.ofStatus(hold, await readOperation(answered(hold, status, operation, body), "7", hold), holds);
  expect(heldAfter(holds, hold, end, 1, 0).byKey.get(hold.key)?.state ?? "over").toBe(held);
  expect(end.notice ?? "nothing").toContain(notice ?? "nothing");
});

test("a service that keeps no operations is asked once, and the person can clear the claim", async () => {
  const hold: SquareHold = { ...claimOf(), state: "unknown" };
  const holds = SquareHolds.with({ ...SquareHolds.none, legacy: true }, hold);
  const end = HoldEnd.ofStatus(hold, await readOperation(answered(hold, 405, null, {}), "7", hold), holds);
  const after = heldAfter(holds, hold, end, 1, 0).byKey.get(hold.key) ?? hold;
  const offers = (held: SquareHold) => [SquareHold.isDue(held, 1e9), SquareHold.canClear(held)];
  expect([offers(hold), offers(after)]).toEqual([
    [true, false],
    [false, true],
  ]);
});

test("what never left changes nothing, and Try again sends the very same request", async () => {
  const { client, service } = drivenClient();
  const first = claimOf();
  const holds = SquareHolds.with(SquareHolds.none, first);
  const unsent = await sendHeld(client, "7", first, () => "Not now.");
  expect(unsent).toEqual({ kind: "unsent", message: "Not now." });
  expect(heldAfter(holds, first, HoldEnd.ofSent(first, unsent, holds, true), 1, 0).byKey.size).toBe(0);

  service.answer(503, { code: "operations_draining" });
  const draining = HoldEnd.ofSent(first, await sendHeld(client, "7", first, () => null), holds, true);
  const refused = heldAfter(holds, first, draining, 1, 0);
  const again = SquareHold.resent(refused.byKey.get(first.key) as SquareHold);
  const resent = SquareHolds.with(refused, again);
  const back = heldAfter(resent, again, HoldEnd.ofSent(again, unsent, resent, true), 2, 0);
  expect(back.byKey.get(first.key)?.state).toBe("draining");
  service.fail();
  expect(await sendHeld(client, "7", again, () => null)).toMatchObject({ kind: "lost" });
  expect(service.requests).toHaveLength(2);
  expect(service.requests[1]?.body).toBe(service.requests[0]?.body);
  expect(JSON.parse(String(service.requests[0]?.body))).toEqual({
    ...{ organizationId: "7", paymentId: "pay-1", customerId: "201", invoiceId: "501" },
    ...{ operationKey: first.request?.operationKey, expected: { version: "7", state: "unclaimed" } },
  });
});

test("a refusal shows the record as it is now", async () => {
  const hold = actionOf("finish_claim");
  const current = { item: itemAnswer({ version: "8" }) };
  const ended = async (body: JSONObject) => {
    const client = answered(hold, 409, null, refusal("expected_mismatch", body));
    const sent = await sendHeld(client, "7", hold, () => null);
    return HoldEnd.ofSent(hold, sent, SquareHolds.none, true).rows;
  };
  expect(await ended({ current })).toMatchObject([{ list: "review", id: hold.key, row: { version: "8" } }]);
  expect(await ended({ current: null })).toEqual([{ list: "review", id: hold.key, row: null }]);
  expect(await ended({})).toEqual([]);
});

test("an answer to an earlier question changes nothing", () => {
  const asked: SquareHold = { ...claimOf(), state: "not_received" };
  const holds = SquareHolds.with(SquareHolds.none, SquareHold.resent(asked));
  const end = HoldEnd.ofStatus(asked, { state: "failed", code: "", message: "" }, holds);
  expect(heldAfter(holds, asked, end, 1, 0)).toBe(holds);
});
