/*
 * Checks how a CRM account becomes a customer in Books, and how the search for an existing
 * customer decides. The import tests run against an in-memory service that can lose the request or
 * its answer, so they compare what the caller is told with the contacts that are really there, and
 * count the requests. The search and confirmation tests use canned answers instead, because they
 * need list rows and full records that disagree. The account under test is 55 and its customer is
 * Ann Smith.
 */
import { expect, test } from "vitest";
import type { Fault } from "../../testing/service/faults";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO, ZOHO_WRITE, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { CRM } from "../../testing/service/zoho/zohoCRM";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { zohoAt, zohoWith } from "../../testing/service/zohoSource";
import { describe } from "../values/errors";
import type { JSONObject } from "../values/json";
import { booksCustomerForCRMAccount, existingBooksCustomerForCRMAccount, importCRMAccount } from "./crmImport";

const IMPORT = `${ZOHO_WRITE}?path=crm/account/55/import`;
const SEARCH = `${ZOHO}?path=contacts`;
/**
 * Starts with the outcome because the test below joins an error's outcome and message with a
 * colon.
 */
const UNCONFIRMED = "uncertain: Zoho Books did not confirm the imported customer ID.";

/**
 * Books has no contacts at the start, so a customer that turns up later can only come from the
 * import.
 */
function withAccount(): MemoryService {
  const zoho = new ZohoRecords();
  zoho.of(CRM).accounts = [{ id: "55", Account_Name: "Ann Smith" }];
  return new MemoryService(zoho);
}

// `fault` meets the import and `searched` the search after it. With `landed`, the customer is
// created although the answer is lost or lacks the ID, so `customers` is what Books holds in the
// end, not what the caller was told.
test.each<{ what: string; fault?: Fault; searched?: Fault; customers: number; searches: number; ends: string }>([
  { what: "confirmed", customers: 1, searches: 0, ends: "found" },
  {
    what: "lost on its way back",
    fault: { answer: "dropped", landed: true },
    customers: 1,
    searches: 1,
    ends: "found",
  },
  {
    what: "answered without the customer",
    fault: { answer: zohoSays(200, { code: 0 }), landed: true },
    customers: 1,
    searches: 1,
    ends: "found",
  },
  {
    what: "lost on its way there",
    fault: { answer: zohoSays(200, { code: 0 }) },
    customers: 0,
    searches: 2,
    ends: `${UNCONFIRMED} Check the CRM integration and Books customer before retrying.`,
  },
  {
    what: "lost, as the search for it is,",
    fault: { answer: zohoSays(200, { code: 0 }), landed: true },
    searched: { answer: "dropped" },
    customers: 1,
    searches: 1,
    ends: "The existing Books customer could not be verified. The Plandrel could not be reached.",
  },
  {
    what: "refused",
    fault: { answer: zohoSays(400, { code: 4, message: "No." }) },
    customers: 0,
    searches: 0,
    ends: "rejected: Zoho: No. (HTTP 400, code 4).",
  },
])("an import that is $what goes once and ends as $ends", async ({ fault, searched, customers, searches, ends }) => {
  const service = withAccount();
  if (fault) service.next(IMPORT, fault);
  if (searched) service.next(SEARCH, searched);
  // A returned ID counts as found only if Books really has that contact. When the search fails
  // too, the message holds both the unconfirmed import and the reason why the search failed, and
  // the outcome stays uncertain.
  const ended = await importCRMAccount(zohoAt(service), "55", "Ann Smith").then(
    ({ customerID }) => (service.zoho.of(Contacts).find(customerID) ? "found" : "not found"),
    ({ outcome, message }) => `${outcome}: ${message}`,
  );
  expect(ended).toContain(ends);
  // One request even if the outcome is uncertain: the code then looks for the customer and doesn't
  // import again.
  expect(service.askedOf(IMPORT)).toHaveLength(1);
  // A confirmed or refused import needs no search. One search is enough if the name finds the
  // customer. An import that never landed takes two, because the empty search by name is followed
  // by one with the account ID alone.
  expect(service.askedOf(SEARCH)).toHaveLength(searches);
  expect(service.zoho.of(Contacts).all).toHaveLength(customers);
});

test("an import that is stopped on its way is neither called rejected nor looked for", async () => {
  const service = withAccount();
  const stop = new AbortController();
  service.hold(IMPORT);
  const ended = importCRMAccount({ ...zohoAt(service), signal: stop.signal }, "55", "Ann Smith");
  // Waits until the customer exists, so that the stop comes after the import has landed but before
  // its answer is back.
  await expect.poll(() => service.zoho.of(Contacts).all).toHaveLength(1);
  stop.abort();
  // A cancellation is no uncertain `CRMRequestError`, so `importCRMAccount` passes it on unchanged
  // and doesn't start a search.
  await expect(ended).rejects.toMatchObject({ name: "CancellationError" });
  expect(service.asked).toHaveLength(1);
});

const ann = (id: string, changes: JSONObject = {}) =>
  zohoContact(id, "Ann Smith", { zcrm_account_id: "55", ...changes });
/**
 * A list row that lacks the account and differs in case and spacing, so it is kept only because
 * names are normalized before they are compared.
 */
const row = (id: string, changes: JSONObject = {}) => ({ contact_id: id, contact_name: "ANN  Smith", ...changes });
/**
 * One more than the 25 contacts that may be read in full for one search.
 */
const many = Array.from({ length: 26 }, (_, place) => row(`${place + 1}`));

// `rows` is the list and `whole` holds the full contacts. `reads` counts the full reads over both
// searches. With namesakes, the search by name reads only contact 1, as 2 has another name and 3
// another account. Contact 1 turns out not to be linked, so the search without a name reads 1 and
// 2, which makes three.
test.each<{ what: string; rows: readonly JSONObject[]; whole?: readonly JSONObject[]; reads: number; ends: string }>([
  { what: "nobody", rows: [], reads: 0, ends: "none" },
  {
    what: "the customer, renamed since,",
    rows: [ann("1", { contact_name: "Ann Jones" })],
    whole: [ann("1", { contact_name: "Ann Jones" })],
    reads: 1,
    ends: "found 1",
  },
  { what: "the customer", rows: [ann("1")], whole: [ann("1")], reads: 1, ends: "found 1" },
  { what: "a row without the account", rows: [row("1")], whole: [ann("1")], reads: 1, ends: "found 1" },
  { what: "a row without a name", rows: [{ contact_id: "1" }], whole: [ann("1")], reads: 1, ends: "found 1" },
  {
    what: "namesakes and others",
    rows: [row("1"), row("2", { contact_name: "Bill" }), ann("3", { zcrm_account_id: "56" })],
    whole: [ann("1", { zcrm_account_id: "" }), ann("2", { zcrm_account_id: "" })],
    reads: 3,
    ends: "none",
  },
  {
    what: "an inactive one beside the customer",
    rows: [ann("1"), ann("2")],
    whole: [ann("1", { status: "inactive" }), ann("2")],
    reads: 2,
    ends: "found 2",
  },
  {
    what: "only a vendor",
    rows: [ann("1")],
    whole: [ann("1", { contact_type: "vendor" })],
    reads: 1,
    ends: "must be an active customer",
  },
  {
    what: "a contact without a status",
    rows: [ann("1")],
    whole: [ann("1", { status: "" })],
    reads: 1,
    ends: "did not confirm the linked customer's status and type",
  },
  { what: "two", rows: [ann("1"), ann("2")], whole: [ann("1"), ann("2")], reads: 2, ends: "(customer IDs: 1, 2)" },
  { what: "somebody else", rows: [ann("1")], whole: [ann("2")], reads: 1, ends: "did not return the requested" },
  { what: "too many", rows: many, reads: 0, ends: "too many possible customers" },
  { what: "a row without an ID", rows: [{ contact_name: "Ann Smith" }], reads: 0, ends: "without a valid ID" },
])("a search for the account's customer that brings $what: $ends", async ({ rows, whole = [], reads, ends }) => {
  // The place in `whole` sets the path, not the contact's own ID. That lets "somebody else" answer
  // contacts/1 with contact 2.
  const answers = new Map(whole.map((contact, place) => [`contacts/${place + 1}`, { contact }]));
  const listed = { contacts: rows, page_context: { has_more_page: false } };
  // Gives the same list whether or not the search has a name, so any difference between the two
  // comes from the filtering of rows.
  const source = zohoWith(path => (path === "contacts" ? listed : answers.get(path)));
  const found = existingBooksCustomerForCRMAccount(source, "55", "Ann Smith");
  expect(await found.then(customer => (customer ? `found ${customer.id}` : "none"), describe)).toContain(ends);
  expect(source.asked.filter(path => path !== "contacts")).toHaveLength(reads);
});

test("nobody is called missing before Books has confirmed the last page", async () => {
  const search = (page_context?: JSONObject) => {
    const source = zohoWith(() => ({ contacts: [], page_context }));
    return existingBooksCustomerForCRMAccount(source, "55", "Ann Smith");
  };
  // Without `page_context`, nothing tells whether more rows follow, so an empty list is no proof
  // that the customer is missing.
  await expect(search()).rejects.toThrow("Zoho Books returned an incomplete customer search.");
  // An empty page that promises another one must end in an error too, not in "none", which could
  // lead a caller to import again.
  await expect(search({ has_more_page: true })).rejects.toThrow("Zoho Books did not finish the customer search.");
});

// A wrong account and a wrong contact ID give the same message, since neither confirms the link. A
// missing type counts as not being an active customer here, whereas the search above reports it
// separately.
test.each<{ what: string; changes: JSONObject; ends: string }>([
  { what: "as it should be", changes: {}, ends: "Ann Smith" },
  { what: "linked to another account", changes: { zcrm_account_id: "56" }, ends: "belongs to CRM account 55." },
  { what: "another contact", changes: { contact_id: "2" }, ends: "belongs to CRM account 55." },
  { what: "inactive", changes: { status: "inactive" }, ends: "must be an active customer" },
  { what: "without a type", changes: { contact_type: "" }, ends: "must be an active customer" },
])("an imported customer who is $what: $ends", async ({ changes, ends }) => {
  // Answers with this contact whatever the path. If its ID is 2, `readContact` gives null, because
  // contact 1 was asked for.
  const source = zohoWith(() => ({ contact: ann("1", changes) }));
  expect(await booksCustomerForCRMAccount(source, "1", "55").then(({ name }) => name, describe)).toContain(ends);
});
