/*
 * Tests reading and saving a customer through a real client against an in-memory service. `office`
 * sets up both, and `service.next` prepares the answer to a coming request on a route. The tests
 * then check the values read, the body sent, or the kind of error. Much of this is about telling a
 * save with an unknown outcome from one that surely failed.
 */
import { expect, test } from "vitest";
import { annAndBob } from "../../../testing/people/customerEditing";
import type { Fault } from "../../../testing/service/faults";
import { MemoryService } from "../../../testing/service/memoryService";
import { drivenClient } from "../../../testing/service/plandrelClient";
import { READ_CUSTOMER, SAVE_CUSTOMER } from "../../../testing/service/records/customers";
import { Refusal } from "../../../testing/service/routes";
import { MAKER } from "../../maker";
import type { JSONObject } from "../../values/json";
import type { CustomerFields } from "./customerFields";
import { customerForEditing, saveCustomer } from "./customerRequests";

const { organizationID } = MAKER;
const DOUBT =
  "Tessan couldn't tell whether the changes were saved. Reopen the customer to see what Zoho has before saving again.";
const answering = (status: number, body?: JSONObject): Fault => ({ answer: new Refusal(status, body) });
const ann = (changes: JSONObject = {}) => ({ id: "201", name: "Ann Smith", ...changes });

/**
 * `save` reads the customer first, as a save needs its ID, `updatedAt` and unread fields. It
 * changes the company by default, and `changes` can override that.
 */
function office() {
  const service = new MemoryService(annAndBob());
  const { client } = drivenClient({}, { transport: service.transport });
  const save = async (changes: Partial<CustomerFields> = {}) => {
    const { customer } = await customerForEditing(client, organizationID, "201");
    return saveCustomer(client, organizationID, customer, { ...customer.fields, company: "Smith & Co", ...changes });
  };
  return { service, client, save };
}

// The service returns only a name and perhaps a mobile number. Fields it left out must not be sent
// as empty texts, since that would clear them in Zoho.
test.each([
  { what: "none", mobile: undefined, read: null, sent: {} },
  { what: "an empty one", mobile: "", read: "", sent: { mobile: "" } },
])("a save sends no more than the service gave, with this mobile: $what", async ({ mobile, read, sent }) => {
  const { service, client } = office();
  service.next(READ_CUSTOMER, answering(200, { customer: ann({ mobile, currency: "usd" }) }));
  const { customer } = await customerForEditing(client, organizationID, "201");
  expect(customer).toMatchObject({ fields: { mobile: read }, updatedAt: null, currency: "USD" });
  // Only the request matters here, so a failure of the save is ignored.
  await saveCustomer(client, organizationID, customer, customer.fields).catch(() => {});
  const body = service.askedOf(SAVE_CUSTOMER)[0]?.body;
  const named = { organizationId: organizationID, id: "201", updatedAt: null };
  expect(body).toEqual({ ...named, customer: { name: "Ann Smith", ...sent } });
});

test.each([
  { crm: { linked: "TRUE", message: " In sync. " }, read: { crmLinked: true, crmMessage: "In sync." } },
  { crm: undefined, read: { crmLinked: false, crmMessage: "" } },
])("$crm is read as $read", async ({ crm, read }) => {
  const { service, client } = office();
  service.next(READ_CUSTOMER, answering(200, { customer: ann(), crm }));
  expect(await customerForEditing(client, organizationID, "201")).toMatchObject(read);
});

// `read` defaults to `status`, so "partial" must come back as it is. An unknown status such as
// "failed", or none, is read as "skipped".
test.each([{ status: "partial" }, { status: "failed", read: "skipped" }, { read: "skipped" }])(
  "what became of the CRM: %j",
  async ({ status, read = status }) => {
    const { service, save } = office();
    service.next(SAVE_CUSTOMER, answering(200, { customer: ann(), crm: { status } }));
    expect(await save()).toMatchObject({ crmStatus: read });
  },
);

// In the last case the answer has status 200 but customer 202 instead of 201, so it can't confirm
// the save.
test.each([
  { what: "the connection drops", fault: { answer: "dropped", landed: true } as const, said: `reached. ${DOUBT}` },
  { what: "Books is busy", fault: answering(503, { error: "Books is busy." }), said: `Books is busy. ${DOUBT}` },
  { what: "there is no answer to read", fault: answering(200, { customer: ann({ id: "202" }) }), said: DOUBT },
])("a save may have landed when $what", async ({ fault, said }) => {
  const { service, save } = office();
  service.next(SAVE_CUSTOMER, fault);
  const failure = { name: "RecordEditError", kind: "uncertain", message: expect.stringContaining(said) };
  await expect(save()).rejects.toMatchObject(failure);
  // Exactly one request shows that the save isn't repeated when its outcome is unknown.
  expect(service.askedOf(SAVE_CUSTOMER)).toHaveLength(1);
});

// The service refuses the save with 401, and the request for a new token is dropped. Nothing was
// saved, so the error must not tell the user to check Zoho.
test("a save that never left isn't in doubt", async () => {
  const { service, save } = office();
  service.next(SAVE_CUSTOMER, answering(401));
  service.next("POST /api/oauth/token", { answer: "dropped" });
  await expect(save()).rejects.toMatchObject({ name: "PlandrelError", message: expect.not.stringContaining(DOUBT) });
});

// The empty name is caught by validation and the ID "20a" by the ID check, both before a request
// is made.
test("what can't be saved isn't sent", async () => {
  const { service, client, save } = office();
  await expect(save({ name: "" })).rejects.toThrow("Enter a display name.");
  await expect(customerForEditing(client, organizationID, "20a")).rejects.toThrow("Invalid Books customer");
  expect(service.askedOf(SAVE_CUSTOMER)).toEqual([]);
});

// Unlike after a save, a wrong ID here leaves nothing in doubt, so the message simply suggests
// trying again.
test("another customer isn't opened", async () => {
  const { service, client } = office();
  service.next(READ_CUSTOMER, answering(200, { customer: ann({ id: "202" }) }));
  const said = "The Plandrel returned a customer Tessan could not read. Try again.";
  await expect(customerForEditing(client, organizationID, "201")).rejects.toThrow(said);
});
