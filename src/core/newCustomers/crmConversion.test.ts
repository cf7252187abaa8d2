/*
 * Converts leads in an in-memory Zoho and checks both what the CRM then contains and how failures
 * are classed. `leadOf` creates the lead that each test starts from, and `convert` turns the
 * result into one string to compare. The distinction that matters is "rejected", where nothing was
 * converted, against "uncertain", where the CRM may already have changed.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO, ZOHO_WRITE, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { CRM } from "../../testing/service/zoho/zohoCRM";
import { zohoAt } from "../../testing/service/zohoSource";
import { dec } from "../values/decimal";
import type { JSONObject } from "../values/json";
import type { ZohoSource } from "../zoho/zohoSource";
import { convertCRMLead } from "./crmConversion";
import { crmDealInput } from "./crmDeal";
import { createCRMLead } from "./crmLead";

const ANN = { firstName: "Ann", lastName: "Smith", email: "ann@mail.example", phone: "" };
/**
 * The spaces around the name are there to be trimmed. The null is the currency, followed by the
 * layout's and the campaign's ID.
 */
const DEAL = crmDealInput(" Kitchen ", dec("1250.50"), "Qualification", "Showroom sales", null, "7101", "7204");

/**
 * Creating the lead is itself a request, so `service.asked` already has one entry when a test
 * begins.
 */
async function leadOf(input = ANN) {
  const service = new MemoryService(new ZohoRecords());
  const source = zohoAt(service);
  const { id } = await createCRMLead(source, input);
  return { crm: service.zoho.of(CRM), service, source, id };
}

/** Returns "converted", or the outcome and message of the error. */
function convert(source: ZohoSource, id: string, deal = DEAL): Promise<string> {
  return convertCRMLead(source, id, deal, "2026-12-26").then(
    () => "converted",
    ({ outcome, message }) => `${outcome}: ${message}`,
  );
}

test("a lead becomes an account, a contact and a deal with all that was chosen for it", async () => {
  const { crm, source, id } = await leadOf();
  const { accountID, contactID, dealID } = await convertCRMLead(source, id, DEAL, "2026-12-26");
  expect(crm.accounts).toMatchObject([{ id: accountID, Account_Name: "Ann Smith" }]);
  expect(crm.contacts).toMatchObject([{ id: contactID, Email: "ann@mail.example" }]);
  expect(crm.deals).toMatchObject([
    {
      id: dealID,
      Deal_Name: "Kitchen",
      Amount: { text: "1250.5" },
      Stage: "Qualification",
      Pipeline: "Showroom sales",
      Layout: { id: "7101" },
      Campaign_Source: { id: "7204" },
      Closing_Date: "2026-12-26",
    },
  ]);
});

// Each case matches in one way only. Without an email, the second Ann Smith shares just the
// account name; Anna Smith has another account name, but the same email as the first contact.
test.each([
  { what: "name", again: { ...ANN, email: "" }, found: "account" },
  { what: "e-mail", again: { ...ANN, firstName: "Anna" }, found: "contact" },
])("a lead with the $what of an existing $found is not merged with them", async ({ again, found }) => {
  const { crm, source, id } = await leadOf();
  // The first conversion must succeed, because it creates the account and contact that the second
  // lead then matches.
  expect(await convert(source, id, crmDealInput("Kitchen", dec("0")))).toBe("converted");
  const other = await createCRMLead(source, again);
  expect(await convert(source, other.id)).toContain(
    `rejected: Zoho CRM found an existing ${found} matching this lead. Review lead ${other.id} in CRM`,
  );
  // The one deal is the first lead's, so the refused lead added none.
  expect(crm.deals).toHaveLength(1);
});

/**
 * Null and an empty list both mean that nothing matches. A missing key doesn't: it is refused as
 * an incomplete check.
 */
const NONE = { Accounts: null, Contacts: [] };

test.each<{ status: number; options?: JSONObject; ends: string }>([
  { status: 204, ends: "converted" },
  { status: 200, options: NONE, ends: "converted" },
  { status: 200, options: { Contacts: [] }, ends: "rejected: Zoho CRM omitted Accounts" },
  { status: 200, options: { ...NONE, Contacts: "none" }, ends: "rejected: Zoho CRM returned unreadable Contacts" },
  { status: 500, options: NONE, ends: "rejected: Zoho CRM could not verify a new customer: Incomplete conversion" },
  { status: 403, ends: "rejected: Zoho CRM denied the existing-customer check." },
  { status: 429, ends: "rejected: Zoho CRM is limiting requests. Wait a minute before retrying the conversion check." },
])("the check's answer $status with $options ends as $ends", async ({ status, options, ends }) => {
  const { crm, service, source, id } = await leadOf();
  // The lead exists by now, so the next request is the check for existing customers, and it gets
  // this answer. If the check passes, the conversion itself is answered from the stored records.
  service.next(ZOHO, { answer: zohoSays(status, { __conversion_options: options }) });
  expect(await convert(source, id)).toContain(ends);
  expect(crm.deals).toHaveLength(ends === "converted" ? 1 : 0);
});

// The check only reads, so even a lost answer leaves the lead unconverted. The error is therefore
// "rejected" and not "uncertain".
test("a check that gets no answer is no reason to look in the CRM", async () => {
  const { service, source, id } = await leadOf();
  service.next(ZOHO, { answer: "dropped" });
  expect(await convert(source, id)).toContain(
    "rejected: Could not check this lead's conversion options. No conversion was requested. The Plandrel could not",
  );
});

// The CRM may give a converted record as an object with an ID or as the bare ID, and the first
// case mixes both. In the second the deal is missing although the CRM reported success, so the
// outcome is uncertain.
test.each<{ details: JSONObject; ends: string }>([
  { details: { Accounts: { id: "1" }, Contacts: "2", Deals: "3" }, ends: "converted" },
  { details: { Accounts: { id: "1" }, Contacts: "2" }, ends: "uncertain: Zoho CRM did not confirm all three" },
])("a conversion that tells $details is $ends", async ({ details, ends }) => {
  const { service, source, id } = await leadOf();
  const data = [{ code: "SUCCESS", status: "success", details }];
  // Meant for the write, so the check before it still gets its usual answer.
  service.next(ZOHO_WRITE, { answer: zohoSays(200, { data }) });
  expect(await convert(source, id)).toContain(ends);
});

test("nothing is asked for a deal that the CRM wouldn't take, or for a lead that is none", async () => {
  const { service, source, id } = await leadOf();
  expect(await convert(source, id, { ...DEAL, name: "" })).toBe("rejected: Enter a name for the new deal.");
  expect(await convert(source, "1/../2")).toBe("rejected: The saved CRM lead ID is invalid.");
  // The single request is the one that created the lead. Both the ID and the deal are validated
  // before the check for existing customers is sent.
  expect(service.asked).toHaveLength(1);
});
