/*
 * Checks what is sent to the CRM for a new lead, and which input is refused before anything is
 * sent. The tests start from the same valid person and change single fields, with lengths at the
 * limit in the first test and just above it in the second. The last one covers a lead that the CRM
 * reports as created but without a usable ID.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO_WRITE, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { CRM } from "../../testing/service/zoho/zohoCRM";
import { zohoAt } from "../../testing/service/zohoSource";
import type { JSONObject } from "../values/json";
import { type CRMLeadInput, createCRMLead } from "./crmLead";

/**
 * Valid as it stands, but with spaces to trim and a phone number that is blank rather than empty.
 */
const ANN: CRMLeadInput = { firstName: " Ann ", lastName: "Smith ", email: "", phone: " " };
/** 40 characters that take two UTF-16 units each. */
const ACCENTED = "e\u0301".repeat(40);

// The longest full name is 40 + 1 + 59 = 100 characters. The accented first name has 80 UTF-16
// units, so it fits only if characters are counted and not units.
test.each<{ what: string; input: Partial<CRMLeadInput>; lead: JSONObject }>([
  { what: "a name alone", input: {}, lead: { First_Name: "Ann", Last_Name: "Smith", Company: "Ann Smith" } },
  {
    what: "all that fits",
    input: { firstName: ACCENTED, lastName: "S".repeat(59), email: " a@b.c ", phone: "5".repeat(50) },
    lead: {
      First_Name: ACCENTED,
      Last_Name: "S".repeat(59),
      Company: `${ACCENTED} ${"S".repeat(59)}`,
      Email: "a@b.c",
      Phone: "5".repeat(50),
    },
  },
])("a lead with $what is made, and has no empty field", async ({ input, lead }) => {
  const service = new MemoryService(new ZohoRecords());
  const { id } = await createCRMLead(zohoAt(service), { ...ANN, ...input });
  // `toStrictEqual` tells an undefined key from a missing one, so the lead with a name alone must
  // have neither Email nor Phone.
  expect(service.zoho.of(CRM).leads).toStrictEqual([
    { id, ...lead, $converted: false, Created_Time: expect.any(String) },
  ]);
});

const NAMES = "Enter the new customer's first and last name.";
const LENGTHS = "Zoho CRM allows up to 40 characters for first name and 80 for last name.";
const EMAIL = "Enter a valid email address, or leave email empty.";

// The full name of 40 + 1 + 60 = 101 characters is refused although each part is within its own
// limit. The last email address has a valid form but is 101 characters long.
test.each<{ input: Partial<CRMLeadInput>; said: string }>([
  { input: { firstName: " " }, said: NAMES },
  { input: { lastName: "" }, said: NAMES },
  { input: { firstName: "A".repeat(41) }, said: LENGTHS },
  { input: { lastName: "S".repeat(81) }, said: LENGTHS },
  { input: { firstName: "A".repeat(40), lastName: "S".repeat(60) }, said: "full name must be 100 characters or fewer" },
  ...["ann@mail", "an n@mail.example", "ann@home@mail.example", "@mail.example", `${"a".repeat(95)}@b.com`].map(
    email => ({ input: { email }, said: EMAIL }),
  ),
  { input: { phone: "5".repeat(51) }, said: "The phone number must be 50 characters or fewer." },
])("a lead with $input is refused unsent: $said", async ({ input, said }) => {
  const service = new MemoryService(new ZohoRecords());
  await expect(createCRMLead(zohoAt(service), { ...ANN, ...input })).rejects.toMatchObject({
    outcome: "rejected",
    message: expect.stringContaining(said),
  });
  // `createPayload` validates before `crmWrite` is called, so refused input causes no request at
  // all.
  expect(service.asked).toEqual([]);
});

test("a lead without an ID may be there", async () => {
  const service = new MemoryService(new ZohoRecords());
  // The answer reports success, but "new" is no valid ID. The lead may exist, so the error must
  // not say that it was rejected.
  const data = [{ code: "SUCCESS", status: "success", details: { id: "new" } }];
  service.next(ZOHO_WRITE, { answer: zohoSays(201, { data }) });
  await expect(createCRMLead(zohoAt(service), ANN)).rejects.toMatchObject({ outcome: "uncertain" });
});
