import { expect, test } from "vitest";
import type { Fault } from "../../../testing/service/faults";
import { MemoryService } from "../../../testing/service/memoryService";
import { drivenClient } from "../../../testing/service/plandrelClient";
import { CHANGE_DEAL, crmDeal, Deals, READ_DEAL } from "../../../testing/service/records/quoteDeals";
import { Refusal } from "../../../testing/service/routes";
import { ZohoRecords } from "../../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../../testing/service/zoho/zohoDocuments";
import { MAKER } from "../../maker";
import type { JSONObject } from "../../values/json";
import { changeQuoteDeal, quoteDeal } from "./quoteDealRequests";

const DOUBT = "Tessan couldn't tell whether the quote's deal changed. Reopen the quote";

/** Service with three deals. Quote 501 is linked to the customer's kitchen deal. */
function office() {
  const zoho = new ZohoRecords();
  zoho.of(Documents).add("quotes", zohoDocument("quotes", "501", { zcrm_potential_id: "81" }));
  zoho.of(Deals).all = [crmDeal("81", "201", "Kitchen"), crmDeal("82", "201", "Bath"), crmDeal("83", "202", "Attic")];
  const service = new MemoryService(zoho);
  const { client } = drivenClient({}, { transport: service.transport });
  return {
    service,
    read: (id = "501") => quoteDeal(client, MAKER.organizationID, id),
    change: (dealID: string | null, expected: string | null = "81") =>
      changeQuoteDeal(client, MAKER.organizationID, "501", dealID, expected),
  };
}

const answering = (status: number, body?: JSONObject): Fault => ({ answer: new Refusal(status, body) });

test("a quote is linked to another of its customer's deals, and to none", async () => {
  const { read, change } = office();
  expect(await read()).toMatchObject({ dealID: "81", deal: { name: "Kitchen" }, deals: [{ id: "81" }, { id: "82" }] });
  expect(await change("82")).toMatchObject({ dealID: "82", deal: { name: "Bath" } });
  expect(await change(null, "82")).toMatchObject({ dealID: null, deal: null });
  expect(await read()).toMatchObject({ dealID: null });
});

test.each<[what: string, dealID: string, expected: string | null, said: string]>([
  ["that changed meanwhile", "82", null, "This quote's deal changed in Zoho since you opened it."],
  ["of another customer", "83", "81", "Zoho CRM has this deal for another customer’s account"],
])("a deal %s isn't overwritten", async (_, dealID, expected, said) => {
  const { read, change } = office();
  const message = expect.stringContaining(said);
  await expect(change(dealID, expected)).rejects.toMatchObject({ name: "RecordEditError", kind: "conflict", message });
  expect(await read()).toMatchObject({ dealID: "81" });
});

test.each<[fault: Fault, said: string]>([
  [{ answer: "dropped", landed: true }, `The Plandrel could not be reached. ${DOUBT}`],
  [answering(503, { error: "The CRM is busy." }), `The CRM is busy. ${DOUBT}`],
  [answering(200, {}), `The Plandrel's answer couldn't be read. ${DOUBT}`],
  [
    answering(200, { quote: { id: "501", dealId: "81" } }),
    `The quote doesn't read back with the deal that was chosen. ${DOUBT}`,
  ],
])("a change that may have landed isn't called failed: %j", async (fault, said) => {
  const { service, change } = office();
  service.next(CHANGE_DEAL, fault);
  const message = expect.stringContaining(said);
  await expect(change("82")).rejects.toMatchObject({ name: "RecordEditError", kind: "uncertain", message });
  expect(service.askedOf(CHANGE_DEAL)).toHaveLength(1);
});

test("a refused change changed nothing, and one with a wrong ID isn't sent", async () => {
  const { service, change, read } = office();
  service.next(CHANGE_DEAL, answering(400, { error: "The quote is locked." }));
  await expect(change("82")).rejects.toMatchObject({ name: "PlandrelError", message: "The quote is locked." });
  await expect(change("D-1")).rejects.toThrow("Invalid CRM deal ID.");
  expect(service.askedOf(CHANGE_DEAL)).toHaveLength(1);
  await expect(read("501a")).rejects.toThrow("Invalid Books quote or organization ID.");
});

test.each<[fault: Fault, said: string]>([
  [answering(404), "The Plandrel can't show quote deals for Tessan yet."],
  [answering(200, { quote: { id: "502" } }), "The Plandrel returned a quote deal Tessan could not read. Try again."],
])("it is said why a deal can't be read: %j", async (fault, said) => {
  const { service, read } = office();
  service.next(READ_DEAL, fault);
  await expect(read()).rejects.toThrow(said);
});
