import { expect, test } from "vitest";
import { cash, claim, draftOf, planAnswer, planOf, refundAnswer, refundOf } from "../../testing/records/refunds";
import { drivenClient } from "../../testing/service/plandrelClient";
import { dec } from "../values/decimal";
import { startEnd } from "./form/refundScreen";
import {
  answeredClaim,
  changeRefund,
  planRefund,
  type RefundChange,
  readExchanges,
  readRefunds,
  startRefund,
} from "./refundRoutes";

const never = () => null;
const HAND_BACK = { action: "handback", paymentID: "p1", operationKey: "k1", device: "FRONT-DESK" } as const;

function answering(answer: object | string, status = 200) {
  const { client, service } = drivenClient();
  service.answer(status, answer);
  return { desk: { client, organizationID: "7" }, requests: service.requests };
}

test("an invoice's refunds are read with what may be done", async () => {
  const { desk, requests } = answering({ refunds: [refundAnswer()], live: true, canRefund: "true", paused: "TRUE" });
  const list = await readRefunds(desk, "501");
  expect(list).toEqual({ refunds: [refundOf()], live: true, shopifyLive: false, canRefund: true, isPaused: true });
  expect(requests[0]?.url).toMatch(/refunds\?organizationId=7&invoiceId=501$/);
});

test("exchanges are looked for among everybody's refunds of two months, whatever is odd in another", async () => {
  const row = (id: string, month: number, quote?: string) =>
    refundAnswer({ id, exchangeQuoteId: quote, createdAt: `2026-0${month}-05T15:00:00.000Z`, tenders: quote && null });
  const { client, service } = drivenClient();
  service.answer(200, { refunds: [row("r5", 7), row("r4", 6, "701")], next: 4 });
  service.answer(200, { refunds: [row("r3", 6, "702"), row("r2", 4)], next: 2 });
  const exchanges = await readExchanges({ client, organizationID: "7" });
  expect(exchanges.map(({ id, exchangeQuoteID }) => [id, exchangeQuoteID])).toEqual([
    ["r4", "701"],
    ["r3", "702"],
  ]);
  expect(service.requests.map(({ url }) => url.split("?")[1])).toEqual([
    "organizationId=7",
    "organizationId=7&before=4",
  ]);
});

test.each([
  { answer: {}, says: "answer about refunds couldn't be read" },
  { answer: { refunds: [refundAnswer(), refundAnswer({ id: "" })] }, says: "a refund Tessan could not read" },
  { answer: { refunds: [refundAnswer({ invoiceId: "502" })] }, says: "about another invoice" },
  { answer: "<p>Not found</p>", status: 404, says: "doesn't take refunds from Tessan yet" },
])("no refunds are taken from $answer", async ({ answer, status, says }) => {
  await expect(readRefunds(answering(answer, status).desk, "501")).rejects.toThrow(says);
});

test("a plan is asked for what is chosen, and for no more", async () => {
  const asked = answering({ plan: planAnswer(), live: true });
  const shares = new Map([["p1", dec("0.50")]]);
  const answer = await planRefund(asked.desk, draftOf({ shares, charges: dec("1.10") }), planOf(), "INV-501");
  expect(answer).toMatchObject({ plan: planOf(), live: true, canRefund: false });
  expect(asked.requests[0]?.body).toBe(
    '{"organizationId":"7","kind":"refund","invoiceId":"501","lines":[{"lineItemId":"601","quantity":1,"uncollected":0,"returned":1,"received":0}],"charges":1.1,"allocation":[{"paymentId":"p1","amount":0.5},{"paymentId":"p2","amount":0}]}',
  );
});

test.each([
  { plan: [], says: "did not return the refund plan" },
  { plan: planAnswer({ tenders: {}, mode: "swap" }), says: "plan couldn't be read" },
  { plan: planAnswer({ mode: "swap" }), says: "needs a newer Tessan" },
  { plan: planAnswer({ tenders: [{ paymentId: "p1", kind: "coupon" }] }), says: "needs a newer Tessan" },
  { plan: planAnswer({ provider: "till" }), says: "needs a newer Tessan" },
  { plan: planAnswer({ number: "INV-502" }), says: "another invoice's refund plan" },
])("$plan is no plan: $says", async ({ plan, says }) => {
  await expect(planRefund(answering({ plan }).desk, draftOf(), null, "INV-501")).rejects.toThrow(says);
});

/** Outcomes of a Start, a cash claim and a Check that get this response. */
async function ends(status: number, answer: object | string) {
  const start = await startRefund(answering(answer, status).desk, draftOf(), planOf(), never);
  const changes: readonly RefundChange[] = [HAND_BACK, { action: "check" }];
  const changed = changes.map(change => changeRefund(answering(answer, status).desk.client, refundOf(), change, never));
  return [start, ...(await Promise.all(changed))];
}

test.each([
  { status: 200, answer: { refund: refundAnswer() }, kinds: "answered answered answered" },
  { status: 200, answer: { refund: refundAnswer({ id: "r2" }) }, kinds: "lost lost lost" },
  { status: 200, answer: { refund: refundAnswer({ invoiceId: "502" }) }, kinds: "lost lost lost" },
  { status: 200, answer: "half an ans", kinds: "lost lost lost" },
  { status: 500, answer: { error: "Oh.", code: "odd" }, kinds: "lost lost lost" },
  { status: 504, answer: { error: "Slow.", code: "refund_closing" }, kinds: "lost lost lost" },
  { status: 408, answer: {}, kinds: "lost lost lost" },
  { status: 503, answer: { error: "Busy." }, kinds: "lost lost refused" },
  { status: 503, answer: { error: "Busy.", code: "refunds_paused" }, kinds: "refused refused refused", keeps: true },
  { status: 409, answer: { error: "No." }, kinds: "refused refused refused", keeps: false },
  { status: 409, answer: { error: "No.", code: "odd" }, kinds: "refused refused refused", keeps: false },
  { status: 429, answer: { error: "Wait." }, kinds: "refused refused refused", keeps: false },
  { status: 401, answer: {}, kinds: "refused refused refused", keeps: false },
  { status: 404, answer: "<p>Not found</p>", kinds: "refused refused refused", keeps: false },
])("after $status $answer a Start, a claim and a Check are $kinds", async ({ status, answer, kinds, keeps }) => {
  const [start, ...others] = await ends(status, answer);
  expect([start, ...others].map(sent => sent?.kind).join(" ")).toBe(kinds);
  if (start) expect(startEnd(start, false).keepsID).toBe(keeps ?? start.kind !== "answered");
});

test.each([
  { code: "repaid_required", error: "", says: "nobody handed back." },
  { code: "repaid_required", error: "p1.", says: "nobody handed back. p1." },
  { code: "refund_pending_in_square", error: "", says: "Close it once Square completes or fails it." },
  { code: "refund_pending_in_square", error: "Wait.", says: "Wait." },
  { code: "refund_preflight", error: "Wait.", says: "Tessan says when to." },
  { code: "", error: "", says: "The Plandrel refused this." },
  { code: "odd", error: "", says: "doesn't know this answer (odd), so nothing more is tried from here" },
])("a refusal with $code and $error is told", async ({ code, error, says }) => {
  const { desk } = answering({ code, error }, 409);
  const sent = await changeRefund(desk.client, refundOf(), { action: "check" }, never);
  expect(sent).toMatchObject({ kind: "refused", code, message: expect.stringContaining(says) });
});

test("a write that is stopped in time never leaves, and says why", async () => {
  const { client, service } = drivenClient();
  const desk = { client, organizationID: "7" };
  const stopped = (reason: string) => startRefund(desk, draftOf(), planOf(), () => reason);
  expect(await stopped("Paused.")).toEqual({ kind: "unsent", message: "Paused." });
  expect(await stopped("")).toEqual({
    kind: "unsent",
    message: expect.stringContaining("nothing was sent. Try again."),
  });
  const signedOut = drivenClient({ payments: false }).client;
  expect(await changeRefund(signedOut, refundOf(), HAND_BACK, never)).toMatchObject({ kind: "unsent" });
  expect(service.requests).toEqual([]);
});

const CLOSE = { action: "close", reason: "Paid by check", handbacks: [], repaid: [] } as const;
const DISPOSED = { paymentId: "p1", disposition: "handed_back" } as const;

test.each<{ change: RefundChange; body: object }>([
  { change: { action: "check" }, body: { action: "check" } },
  { change: CLOSE, body: { reason: "Paid by check", action: "close" } },
  {
    change: { ...CLOSE, handbacks: [DISPOSED] },
    body: { reason: "Paid by check", handbacks: [DISPOSED], action: "close" },
  },
  {
    change: { ...HAND_BACK, device: `${"d".repeat(79)}🚪` },
    body: { paymentId: "p1", operationKey: "k1", device: "d".repeat(79), action: "handback" },
  },
  {
    change: { ...HAND_BACK, action: "confirm", operationKey: null },
    body: { paymentId: "p1", note: "Handed back in the store", action: "confirm" },
  },
])("$change.action is sent as $body", async ({ change, body }) => {
  const asked = answering({ refund: refundAnswer() });
  await changeRefund(asked.desk.client, refundOf(), change, never);
  expect(JSON.parse(String(asked.requests[0]?.body))).toEqual({ id: "r1", ...body });
});

test.each([
  { what: "its payment", answer: {}, key: "k1" },
  { what: "itself", answer: { handback: claim("k2") }, key: "k2" },
  { what: "nothing", answer: { handback: null }, key: undefined },
])("who hands cash back is told by $what, also in a refusal", async ({ answer, key }) => {
  const refund = refundAnswer({ tenders: [cash({ handback: claim("k1") })] });
  for (const status of [200, 409]) {
    const { desk } = answering({ refund, code: "handback_claimed", ...answer }, status);
    const sent = await changeRefund(desk.client, refundOf(), HAND_BACK, never);
    expect(answeredClaim(sent, "p1")?.operationKey).toBe(key);
  }
});
