/*
 * Checks how `ZohoClient` sends reads, turns Zoho's answers into results or messages, and holds
 * requests back after a limit or a lost sign-in. Each test builds its own client with
 * `drivenZoho`, queues the service's answers and compares the text that `ask` resolves to. Slots
 * and pauses run on a fake clock, so a test has to advance it before a request that must wait for
 * its slot.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { drivenClient } from "../../testing/service/plandrelClient";
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { describe } from "../values/errors";
import { plandrelGateway } from "./plandrelZoho";
import { RECONNECT_BOOKS } from "./reconnect";
import { ZohoClient, type ZohoRequestOptions } from "./zohoClient";

const GOOD = { status: 200, body: { code: 0 } };
/**
 * The wording is the same whether Zoho refused the request or the gate held it back, so only the
 * number of requests at the service tells the two apart.
 */
const LIMITED = "Zoho is limiting API requests.";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * The gateway reads `signIn.current` through a callback, so a test can take the sign-in away after
 * the client was built.
 */
function drivenZoho() {
  const { client, service } = drivenClient();
  const signIn: { current: PlandrelClient | null } = { current: client };
  const zoho = new ZohoClient(plandrelGateway(() => signIn.current));
  /** Returns "answered" or the error message. */
  const ask = (answer: object | null, options: ZohoRequestOptions = {}, path = "items") => {
    // Null queues no answer, for requests that are expected to stop before they reach the service.
    if (answer) service.answer(200, { zoho: answer });
    return zoho.request(path, options).then(() => "answered", describe);
  };
  return { zoho, service, signIn, ask };
}

test("a read goes to the service with Zoho's own pairs last, and its numbers come back exact", async () => {
  const { zoho, service } = drivenZoho();
  // The answer is raw text because its rate lies above 2^53, where a JavaScript number literal
  // would already be rounded before the client saw it.
  service.answer(200, '{"zoho":{"status":200,"body":{"code":0,"rate":9007199254740993.10}}}');
  const answer = await zoho.request("items/1", { organizationID: "700", query: [["search", "a+b"]] });
  expect(answer.rate).toMatchObject({ text: "9007199254740993.10" });
  expect(service.requests[0]?.url).toMatch(
    /\/api\/tessan\/zoho\?service=inventory&path=items\/1&organizationId=700&search=a%2Bb$/,
  );
});

// Limits are looked at first, then a missing record, then other errors. So code 1070 is a limit
// even with status 200, and code 57 is denied access even with status 400. The last row fails
// `isID` before anything is sent, which leaves its good answer unused.
test.each<{ answer: object; path?: string; options?: ZohoRequestOptions; said: string }>([
  { answer: { body: { code: 0 } }, said: "The Plandrel returned an answer Tessan could not read. Try again." },
  { answer: { status: 200, body: null }, said: "Zoho: Unexpected response. (HTTP 200, code unknown)." },
  { answer: { status: 404, body: { code: 1002, message: "Gone." } }, said: "Zoho: Gone. (HTTP 404, code 1002)." },
  { answer: { status: 400, body: { code: 1002 } }, options: { allowMissingRecord: true }, said: "answered" },
  { answer: { status: 200, body: { code: 1070 } }, said: LIMITED },
  { answer: { status: 429, body: { code: 45 } }, said: "Zoho's daily API allowance is exhausted." },
  { answer: { status: 401 }, said: `Zoho access was denied for items. ${RECONNECT_BOOKS} and check your permissions` },
  { answer: { status: 403 }, path: "contacts/1", options: { service: "books" }, said: "Books denied customer access." },
  { answer: { status: 403 }, path: "settings/taxes", options: { service: "books" }, said: "quote reference access." },
  { answer: { status: 400, body: { code: 57 } }, path: "packages/1", said: "Inventory denied access to packages." },
  { answer: GOOD, options: { organizationID: "7&path=x" }, said: "Choose a valid Zoho Books organization" },
])("Zoho's answer $answer means: $said", async ({ answer, path, options, said }) => {
  expect(await drivenZoho().ask(answer, options, path)).toContain(said);
});

// A value of 5 gives max(60000, 5000) = 60000 ms. "1e999" passes the number pattern but becomes
// infinite, so it falls back to a minute, as the date does.
test.each([
  { retryAfter: 120, seconds: 120 },
  { retryAfter: "3600", seconds: 3_600 },
  { retryAfter: 5, seconds: 60 },
  { retryAfter: "Wed, 21 Oct 2026 07:28:00 GMT", seconds: 60 },
  { retryAfter: "1e999", seconds: 60 },
  { retryAfter: undefined, seconds: 60 },
])("a limit with Retry-After $retryAfter lasts $seconds s, also when the time is set back", async limit => {
  const { ask, service } = drivenZoho();
  expect(await ask({ status: 429, retryAfter: limit.retryAfter })).toContain(LIMITED);
  vi.setSystemTime(Date.now() - 3_600_000);
  // One ms before the end, `until > now` still holds; at the exact end it no longer does.
  await vi.advanceTimersByTimeAsync(limit.seconds * 1_000 - 1);
  expect(await ask(null)).toContain(LIMITED);
  expect(service.requests).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(await ask(GOOD)).toBe("answered");
});

test.each<ZohoRequestOptions>([{ urgency: "figure" }, { quoteStock: true }])(
  "a limit met with %o stops only what nobody waits for",
  async mark => {
    const { ask } = drivenZoho();
    await ask({ status: 429 }, mark);
    // After a `quoteStock` read, which has urgency "asked", the next awaited slot is 750 ms away,
    // and nothing but this line moves the clock.
    await vi.advanceTimersByTimeAsync(750);
    expect(await ask(null, { urgency: "figure" })).toContain(LIMITED);
    expect(await ask(GOOD, { quoteStock: true })).toBe("answered");
  },
);

test("an allowance that is used up for the day stops what needs it, until Zoho answers again", async () => {
  const { ask } = drivenZoho();
  const exhausted = "Zoho's daily API allowance is exhausted.";
  const books = { service: "books" } as const;
  const figure = { urgency: "figure" } as const;
  await ask({ status: 429, body: { code: 45 } });
  await vi.advanceTimersByTimeAsync(750);
  // The limit names only Inventory, so Books passes, and its normal answer doesn't lift
  // Inventory's limit.
  expect([await ask(null), await ask(GOOD, books)]).toEqual([expect.stringContaining(exhausted), "answered"]);
  await vi.advanceTimersByTimeAsync(60_000);
  // After 60,750 ms the limit on "asked" is over, but the one on "figure" lasts ten minutes. The
  // figure has to be asked first, because the good answer that follows lifts it.
  expect([await ask(null, figure), await ask(GOOD)]).toEqual([expect.stringContaining(exhausted), "answered"]);
  await vi.advanceTimersByTimeAsync(750);
  expect(await ask(GOOD, figure)).toBe("answered");
});

test("nothing is sent once the sign-in is gone, not even what was waiting for its slot or its token", async () => {
  const { ask, service, signIn } = drivenZoho();
  // The first request passes the gate at once and still finds the sign-in; the second waits 750 ms
  // for its slot and finds none. Hence the two different messages.
  const asked = [ask(null), ask(null)];
  signIn.current = null;
  await vi.runAllTimersAsync();
  expect(await Promise.all(asked)).toEqual([
    expect.stringContaining("Another Quorvel sign-in took the place"),
    "Sign in to Quorvel in Settings → Plandrel to reach Zoho.",
  ]);
  expect(service.requests).toEqual([]);
});
