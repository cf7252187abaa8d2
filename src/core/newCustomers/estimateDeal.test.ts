/*
 * Follows a new customer through the whole chain: lead, conversion with a deal, import of the
 * account, Books customer, quote, and the check of the quote's link to the deal. Each step needs
 * IDs that an earlier one returned, so their order is fixed. All steps share one in-memory
 * service, whose records are finally changed to break the link.
 */
import { expect, test } from "vitest";
import { line } from "../../testing/records/quotes";
import { MemoryService } from "../../testing/service/memoryService";
import { ZohoRecords, zohoItem } from "../../testing/service/zoho/zoho";
import { booksItemID } from "../../testing/service/zoho/zohoBooks";
import { Documents } from "../../testing/service/zoho/zohoDocuments";
import { zohoAt } from "../../testing/service/zohoSource";
import { readCustomers } from "../customers/customerReads";
import { createEstimate } from "../quote/books/createEstimate";
import { makeDraft } from "../quote/quoteDraft";
import { dec } from "../values/decimal";
import { convertCRMLead } from "./crmConversion";
import { crmDealInput } from "./crmDeal";
import { booksCustomerForCRMAccount, importCRMAccount } from "./crmImport";
import { createCRMLead } from "./crmLead";
import { verifyEstimateCRMDeal } from "./estimateDeal";

test("somebody new becomes a customer of Books and Inventory, whose quote belongs to their deal", async () => {
  // The quote's line below refers to item 101, so the service has to know it from the start.
  const service = new MemoryService(new ZohoRecords([zohoItem("101", "B30", 5)]));
  const source = zohoAt(service);
  const ann = { firstName: "Ann", lastName: "Smith", email: "ann@mail.example", phone: "(614) 555-0100" };
  const lead = await createCRMLead(source, ann);
  const deal = crmDealInput("Kitchen", dec("189"));
  const { accountID, dealID } = await convertCRMLead(source, lead.id, deal, "2026-12-26");
  const { customerID } = await importCRMAccount(source, accountID, "Ann Smith");
  const customer = await booksCustomerForCRMAccount(source, customerID, accountID);
  const { email, phone } = ann;
  // Email and phone were given only to the lead, so finding them here shows that they survived
  // conversion and import.
  expect(await readCustomers(source)).toMatchObject([{ id: customerID, name: "Ann Smith", email, phone }]);

  const draft = makeDraft({ customer, lines: [line({ booksItemID: booksItemID("101") })], crmDealID: dealID });
  const estimate = await createEstimate(source, draft);
  expect(await verifyEstimateCRMDeal(source, estimate.id, dealID)).toEqual({ ...estimate, crmDealID: dealID });

  // An account's ID is a real record ID but doesn't name a deal, so creating the quote fails with
  // the name of the refused field.
  await expect(createEstimate(source, { ...draft, crmDealID: accountID })).rejects.toThrow("zcrm_potential_id");
  // Clears the link only after the successful check above. The quote still exists, so the error
  // must say so instead of inviting a second one.
  service.zoho.of(Documents).change("quotes", estimate.id, { zcrm_potential_id: "" });
  await expect(verifyEstimateCRMDeal(source, estimate.id, dealID)).rejects.toThrow(
    `Quote ${estimate.id} exists in Books, but Zoho has not confirmed its link to CRM deal ${dealID}.`,
  );
});
