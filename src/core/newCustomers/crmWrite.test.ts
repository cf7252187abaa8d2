/*
 * Checks how `crmWrite` sorts the result of a request into written, rejected, uncertain or unsent.
 * Each test prepares how the in-memory service treats the next write, sends a lead through
 * `write`, and compares the resulting text. The distinction matters for retries: after a rejection
 * nothing was written, while an uncertain write may have left a record that a retry would
 * duplicate. The later tests therefore also count requests or stored leads.
 */
import { expect, test } from "vitest";
import type { Fault } from "../../testing/service/faults";
import { MemoryService } from "../../testing/service/memoryService";
import { Refusal } from "../../testing/service/routes";
import { ZOHO_WRITE, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { CRM } from "../../testing/service/zoho/zohoCRM";
import { zohoAt } from "../../testing/service/zohoSource";
import type { JSONObject } from "../values/json";
import { RECONNECT_CRM } from "../zoho/reconnect";
import type { ZohoSource } from "../zoho/zohoSource";
import { crmWrite } from "./crmWrite";

const CHECK = "Check CRM before retrying to avoid a duplicate.";

/** Returns the new record's ID, or the outcome and message of the error. */
function write(source: ZohoSource): Promise<string> {
  // Success and failure both become text, so that one table column can expect either. An error
  // without an outcome would show up as "undefined: ".
  return crmWrite(source, "Leads", { data: [{ Last_Name: "Smith", Company: "Ann Smith" }] }).then(
    ({ id }) => `written: ${id}`,
    ({ outcome, message }) => `${outcome}: ${message}`,
  );
}

/**
 * Wraps one result in the `data` list. If a body has no such list, `crmWrite` reads the code and
 * message from the body itself.
 */
function entry(status: string, more: JSONObject): JSONObject {
  return { data: [{ status, ...more }] };
}

// The HTTP status and the entry must agree. With a successful status, an "error" entry is a
// rejection only if it has a code, so the one without is uncertain. Otherwise 4xx means rejected,
// except 408, and a 500 stays uncertain even if its entry reports success. Two successful entries
// are uncertain too, because the written record must be the only one.
test.each<{ status: number; body: JSONObject; ends: string }>([
  { status: 201, body: entry("success", { code: "SUCCESS", details: { id: "7" } }), ends: "written: 7" },
  {
    status: 200,
    body: entry("error", { code: "INVALID_DATA", message: "invalid data", details: { api_name: "Email" } }),
    ends: "rejected: Zoho CRM: invalid data Field: Email. (INVALID_DATA, HTTP 200).",
  },
  {
    status: 404,
    body: { code: "INVALID_URL_PATTERN", message: "No.", status: "error" },
    ends: "rejected: Zoho CRM: No. (INVALID_URL_PATTERN, HTTP 404).",
  },
  { status: 403, body: {}, ends: `rejected: Zoho CRM access was denied. ${RECONNECT_CRM} and check your permission` },
  { status: 200, body: entry("error", {}), ends: `uncertain: Zoho CRM: Unexpected CRM response. (unknown, HTTP 200).` },
  { status: 408, body: entry("error", { code: "SLOW" }), ends: "uncertain: " },
  { status: 500, body: {}, ends: `uncertain: Zoho CRM: Unexpected CRM response. (unknown, HTTP 500). ${CHECK}` },
  {
    status: 500,
    body: entry("success", { code: "SUCCESS", details: { id: "7" } }),
    ends: "uncertain: ",
  },
  {
    status: 200,
    body: entry("success", { code: "SUCCESS" }),
    ends: "uncertain: Zoho CRM reported success without record details.",
  },
  {
    status: 200,
    body: { data: [1, 2].map(id => ({ code: "SUCCESS", status: "success", details: { id } })) },
    ends: "uncertain: Zoho CRM reported success without record details.",
  },
])("the CRM's $status with $body means $ends", async ({ status, body, ends }) => {
  const service = new MemoryService(new ZohoRecords());
  service.next(ZOHO_WRITE, { answer: zohoSays(status, body) });
  // Compares a part of the text, since some rows give just its beginning, such as "uncertain: ".
  expect(await write(zohoAt(service))).toContain(ends);
});

// A lost answer leaves open whether the lead exists. The service's own refusal is already certain,
// so `crmWrite` passes it on without the advice to check the CRM.
test.each<{ what: string; fault: Fault; ends: string }>([
  {
    what: "lost on its way back",
    fault: { answer: "dropped", landed: true },
    ends: `uncertain: Zoho CRM did not confirm the result. ${CHECK} The Plandrel could not be reached.`,
  },
  {
    what: "refused by the service",
    fault: { answer: new Refusal(503, { error: "Busy." }) },
    ends: "rejected: Busy.",
  },
])("a write that is $what is sent once, and ends as $ends", async ({ fault, ends }) => {
  const service = new MemoryService(new ZohoRecords());
  service.next(ZOHO_WRITE, fault);
  expect(await write(zohoAt(service))).toContain(ends);
  // A second request would mean an automatic retry, which could create the lead twice after a lost
  // answer.
  expect(service.askedOf(ZOHO_WRITE)).toHaveLength(1);
});

test("a write that is stopped on its way is uncertain, and one that is stopped before it goes is unsent", async () => {
  const service = new MemoryService(new ZohoRecords());
  const stop = new AbortController();
  // Both writes share this signal, so a single abort interrupts the first and keeps the second
  // from being sent.
  const source = { ...zohoAt(service), signal: stop.signal };
  service.hold(ZOHO_WRITE);
  const onItsWay = write(source);
  // Waits until the lead is stored while the answer is still held back. Aborting earlier could
  // stop the request before it goes, which is the other case.
  await expect.poll(() => service.zoho.of(CRM).leads).toHaveLength(1);
  stop.abort();
  expect(await onItsWay).toContain("uncertain: Zoho CRM did not confirm the result.");
  expect(await write(source)).toContain("unsent: ");
  expect(service.zoho.of(CRM).leads).toHaveLength(1);
});

test("the CRM's limit pauses every request", async () => {
  const service = new MemoryService(new ZohoRecords());
  const source = zohoAt(service);
  service.next(ZOHO_WRITE, { answer: zohoSays(429, {}) });
  expect(await write(source)).toContain("rejected: Zoho CRM is limiting requests. Wait a minute before retrying");
  expect(await write(source)).toContain("unsent: Zoho is limiting API requests.");
  // This request isn't a CRM write, but goes through the same client, so the pause must cover it
  // as well.
  await expect(source.client.request("items")).rejects.toThrow("Zoho is limiting API requests.");
  // Only the first write reached the service. The other two failed before being sent.
  expect(service.asked).toHaveLength(1);
});
