/*
 * Checks what a write sends and how its failure is classified: "rejected" if it was refused,
 * "unsent" if it didn't go out, "uncertain" if it may have succeeded. The helper `write` folds
 * result and error into one string, so a test compares outcome and message together. `writes` then
 * shows how many POSTs reached the service, which matters because a repeated write could take
 * effect twice.
 */
import { expect, test } from "vitest";
import { tokenAnswer } from "../../testing/service/plandrel";
import { drivenClient } from "../../testing/service/plandrelClient";
import { zohoThrough } from "../../testing/service/zohoSource";
import type { PlandrelConnection } from "../plandrel/plandrelConnection";
import { dec } from "../values/decimal";
import type { ZohoRequestOptions } from "./zohoClient";

/**
 * The default body `{}` is enough to make a request a write, since the client tests for null and
 * not for content. An error without an `outcome`, such as a cancellation, is shown by its name
 * instead.
 */
function drivenZoho(connection: Partial<PlandrelConnection> = {}) {
  const { client, service } = drivenClient(connection);
  const zoho = zohoThrough(client).client;
  return {
    service,
    /** Returns "written", or the outcome and message of the error. */
    write: (path = "estimates", options: ZohoRequestOptions = {}) =>
      zoho.request(path, { service: "books", body: {}, ...options }).then(
        () => "written",
        error => `${error.outcome ?? error.name}: ${error.message}`,
      ),
    // Matching the end of the URL leaves out token renewals, and reads too, whose URLs go on with
    // a query.
    writes: () => service.requests.filter(({ url }) => url.endsWith("/api/tessan/zoho")),
  };
}

test("a write is a POST with exact numbers, and names only what it has", async () => {
  const { service, write, writes } = drivenZoho();
  const body = { rate: dec("9007199254740993.1") };
  for (const options of [{ body, organizationID: "700", query: [["send", "false"]] }, { service: "crm" }] as const) {
    service.answer(200, { zoho: { status: 201, body: { code: 0 } } });
    expect(await write("x", options)).toBe("written");
  }
  // Comparing the body as text also checks that the rate goes out unquoted with all its digits,
  // which parsing it would lose.
  expect(writes().map(({ method, timeout, body }) => `${method} ${timeout} ${body}`)).toEqual([
    'POST 60000 {"service":"books","path":"x","body":{"rate":9007199254740993.1},"organizationId":"700","query":{"send":"false"}}',
    'POST 60000 {"service":"crm","path":"x","body":{}}',
  ]);
});

// With a 2xx status, a code other than 0 proves a refusal, while a missing code proves nothing and
// leaves the write uncertain. A 4xx status is a refusal, except 408. With a 5xx status the code
// doesn't count: 502 with code 44 reads as a limit but stays uncertain.
test.each<{ status: number; code?: number; path?: string; ends: string }>([
  { status: 404, code: 1002, ends: "rejected: Zoho: No. (HTTP 404, code 1002)." },
  { status: 200, code: 14, ends: "rejected: Zoho: No." },
  { status: 429, ends: "rejected: Zoho is limiting API requests." },
  { status: 200, ends: "uncertain: Zoho: No. (HTTP 200, code unknown)." },
  { status: 408, ends: "uncertain" },
  { status: 500, code: 14, ends: "uncertain" },
  { status: 502, code: 44, ends: "uncertain: Zoho is limiting API requests." },
  { status: 401, ends: "rejected: Zoho denied draft quote creation. Reconnect Zoho Books" },
  { status: 403, path: "retainerinvoices/1/email", ends: "rejected: Zoho Books denied emailing the retainer invoice." },
  { status: 403, path: "estimates/1/email", ends: "rejected: Zoho Books denied emailing the quote." },
  { status: 400, code: 57, path: "crm/account/1/import", ends: "rejected: Zoho Books denied CRM customer import." },
])("Zoho's $status with code $code ends a write as $ends", async ({ status, code, path, ends }) => {
  const { service, write, writes } = drivenZoho();
  service.answer(200, { zoho: { status, body: { code, message: "No." } } });
  expect(await write(path)).toContain(ends);
  expect(writes()).toHaveLength(1);
});

// Here the service itself fails instead of relaying Zoho's answer. Its own 503 counts as rejected,
// unlike a 5xx status from Zoho, whereas a timeout or an unreadable answer leaves open whether
// Zoho carried out the write.
test.each<{ status: number; body: string | object; ends: string }>([
  { status: 400, body: { error: "Another organization." }, ends: "rejected: Another organization." },
  { status: 503, body: { error: "Busy." }, ends: "rejected: Busy." },
  { status: 404, body: "<html>", ends: "rejected: The Plandrel doesn't reach Zoho" },
  { status: 502, body: { uncertain: true }, ends: "uncertain: Zoho did not confirm the result." },
  { status: 408, body: { error: "The request took too long." }, ends: "uncertain: The request took too long." },
  { status: 504, body: { error: "Zoho took too long." }, ends: "uncertain: Zoho took too long." },
  { status: 500, body: "<html>", ends: "uncertain: The Plandrel is not answering" },
  { status: 200, body: { zoho: {} }, ends: "uncertain: The Plandrel returned an answer Tessan could not read." },
])("the service's $status ends a write as $ends", async ({ status, body, ends }) => {
  const { service, write, writes } = drivenZoho();
  service.answer(status, body);
  expect(await write()).toContain(ends);
  expect(writes()).toHaveLength(1);
});

// `before` lists the answers given until the connection fails. With [401], the write was refused
// and the renewal fails, so one POST went out but the write is still unsent. With [401, 200], the
// token is renewed and the second POST is lost, so the outcome is uncertain.
test.each([
  { when: "while the token is renewed", isExpired: true, before: [], sent: 0, ends: "unsent" },
  { when: "while a refused token is renewed", before: [401], sent: 1, ends: "unsent" },
  { when: "under the write", before: [], sent: 1, ends: "uncertain" },
  { when: "under the write with a renewed token", before: [401, 200], sent: 2, ends: "uncertain" },
])("a connection lost $when leaves a write $ends", async ({ isExpired, before, sent, ends }) => {
  const { service, write, writes } = drivenZoho(isExpired ? { accessExpires: 0 } : {});
  // The 200 answers the token renewal, not the write, and so has to carry a token.
  for (const status of before) service.answer(status, status === 200 ? tokenAnswer() : {});
  service.fail();
  expect(await write()).toContain(`${ends}: The Plandrel could not be reached.`);
  expect(writes()).toHaveLength(sent);
});

test("a write that is paused or stopped before it goes is unsent; one stopped on its way is not called that", async () => {
  const { service, write, writes } = drivenZoho();
  const stop = new AbortController();
  // No answer is queued, so this write stays open until it is stopped.
  const onItsWay = write("estimates", { signal: stop.signal });
  // Stopping before the POST has gone out would make the write unsent, which is the other case.
  await expect.poll(writes).toHaveLength(1);
  stop.abort();
  expect(await onItsWay).toContain("CancellationError");
  // The signal is already aborted, so the gate's first check throws and nothing is sent.
  expect(await write("estimates", { signal: stop.signal })).toContain("unsent: The request was stopped");

  service.answer(200, { zoho: { status: 429 } });
  // Only sets up the pause: a 429 for a write blocks urgency "write" and everything below it for
  // at least a minute.
  await write();
  expect(await write()).toContain("unsent: Zoho is limiting API requests.");
  // Of the four writes, only the one stopped on its way and the one answered with 429 reached the
  // service.
  expect(writes()).toHaveLength(2);
});
