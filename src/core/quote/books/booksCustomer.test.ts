/*
 * Checks how a customer from Zoho Inventory is matched to one contact in Books, and how many
 * requests that takes. The first test uses a sample company, the second puts chosen contacts into
 * the in-memory service, and the third scripts the list's rows and the full records separately, so
 * that the two can disagree. `found` turns both success and failure into text, which lets a table
 * state either one in `ends`.
 */
import { expect, test } from "vitest";
import { customerRecord } from "../../../testing/records/customers";
import { company } from "../../../testing/service/company/company";
import { MemoryService } from "../../../testing/service/memoryService";
import { ZohoRecords } from "../../../testing/service/zoho/zoho";
import { EXEMPTION_IDS, TAX_IDS } from "../../../testing/service/zoho/zohoBooks";
import { Contacts, zohoContact } from "../../../testing/service/zoho/zohoCustomers";
import { zohoAt, zohoWith } from "../../../testing/service/zohoSource";
import { type Customer, customerIsActive } from "../../customers/customer";
import { readCustomers } from "../../customers/customerReads";
import { describe } from "../../values/errors";
import type { JSONObject } from "../../values/json";
import type { ZohoSource } from "../../zoho/zohoSource";
import { booksCustomer } from "./booksCustomer";

const EMAIL = "ann+home@mail.example";
/**
 * This customer's ID is 201. A contact with that ID is therefore read directly, and other IDs can
 * be found only through the list.
 */
const ANN = customerRecord({ email: EMAIL });
const NO_MATCH = "No active Zoho Books customer exactly matches";

const ann = (id: string, changes: JSONObject = {}) => zohoContact(id, "Ann Smith", { email: EMAIL, ...changes });
/** Returns the ID of the matching customer, or the error message. */
const found = (source: ZohoSource, customer: Customer) =>
  booksCustomer(source, customer).then(match => `found ${match.customer.id}`, describe);

test("each active customer of the company is found with one read, with a tax or an exemption of their own", async () => {
  const service = new MemoryService(company());
  const source = zohoAt(service);
  const customers = (await readCustomers(source)).filter(customerIsActive);
  // Reading the customers has already made requests, so only the difference counts. One request
  // per customer shows that the matching ID was enough and no list was read.
  const before = service.asked.length;
  const matches = await Promise.all(customers.map(async each => (await booksCustomer(source, each)).customer));
  expect(matches).toMatchObject(customers.map(({ id, name }) => ({ id, name })));
  expect(service.asked.length - before).toBe(customers.length);
  expect(matches).toContainEqual(expect.objectContaining({ taxID: TAX_IDS.ohio }));
  expect(matches).toContainEqual(expect.objectContaining({ taxExemptionID: EXEMPTION_IDS.resale, isTaxable: false }));
});

// A contact with ID 201 decides the outcome alone: if it is Bob's or inactive, the search doesn't
// go on to contact 7, although that one would match. For the same reason "twice, once under the
// same ID" isn't ambiguous. Under the same ID an equal name makes up for a changed e-mail or
// company, and names are equal despite case, accents, double spaces and full-width letters.
// Without that ID, the e-mail decides, or else name and company together: of three candidates for
// "Smith Builders", only contact 8 has both.
test.each<{ what: string; customer?: Partial<Customer>; books: readonly JSONObject[]; ends: string }>([
  {
    what: "under another ID",
    books: [ann("7", { email: EMAIL.toUpperCase(), contact_name: "A. S." })],
    ends: "found 7",
  },
  {
    what: "by the primary person's e-mail",
    books: [
      ann("7", { email: "" }),
      zohoContact("8", "Ann", { contact_persons: [{ email: EMAIL, is_primary_contact: true }] }),
    ],
    ends: "found 8",
  },
  {
    what: "who has an e-mail of her own by now, beside another with the old one",
    books: [ann("201", { email: "own@mail.example" }), ann("7")],
    ends: "found 201",
  },
  {
    what: "whose record has become another person's",
    books: [zohoContact("201", "Bob", { email: "bob@mail.example" }), ann("7")],
    ends: "no longer match",
  },
  { what: "who is inactive there", books: [ann("201", { status: "inactive" }), ann("7")], ends: "is inactive" },
  { what: "only as a vendor", books: [ann("201", { contact_type: "vendor" })], ends: "not a customer" },
  { what: "twice", books: [ann("7"), ann("8")], ends: "More than one Zoho Books customer" },
  { what: "twice, once under the same ID", books: [ann("7"), ann("201")], ends: "found 201" },
  {
    what: "by name and company",
    customer: { email: "", company: "Smith Builders" },
    books: [ann("7"), ann("8", { company_name: "smith builders" }), ann("9", { company_name: "Smith & Sons" })],
    ends: "found 8",
  },
  {
    what: "with the name spelled otherwise",
    customer: { email: "", name: "Zoë  Müller" },
    books: [zohoContact("201", "ZOE Ｍuller")],
    ends: "found 201",
  },
  {
    what: "only as a namesake with a company",
    customer: { email: "" },
    books: [ann("7", { company_name: "Acme" })],
    ends: NO_MATCH,
  },
  {
    what: "under the same ID, with a company that the list doesn't have yet",
    customer: { email: "", company: "" },
    books: [ann("201", { company_name: "Smith Builders" })],
    ends: "found 201",
  },
  {
    what: "who has neither name nor e-mail",
    customer: { email: "", name: "Unnamed customer" },
    books: [zohoContact("201", ""), zohoContact("7", "Unnamed customer")],
    ends: "found 201",
  },
  {
    what: "who is inactive in Inventory",
    customer: { status: "Inactive" },
    books: [ann("201")],
    ends: "Choose an active",
  },
])("a customer in Books $what: $ends", async ({ customer, books, ends }) => {
  const zoho = new ZohoRecords();
  zoho.of(Contacts).inBooks = books;
  expect(await found(zohoAt(new MemoryService(zoho)), { ...ANN, ...customer })).toContain(ends);
});

/**
 * Has no e-mail, type or status. As a list row it remains a candidate, because missing fields
 * reject nothing there. As a full record it fails for lack of the e-mail.
 */
const bare = (id: string, name = "Somebody") => ({ contact_id: id, contact_name: name });

// `rows` is what the list returns, `whole` the full records for IDs 1, 2 and so on, and `reads`
// the number of full records requested. A row with the e-mail comes before one with the name, and
// if neither exists, all are read. When two are confirmed, the third is never read, because the
// second match already makes the result ambiguous. A single rejected contact gives its own reason,
// while two give the general message. 26 rows are one above the limit, so none is read.
test.each<{ what: string; rows: JSONObject[]; whole: (JSONObject | null)[]; reads: number; ends: string }>([
  {
    what: "one of two has changed",
    rows: [ann("1"), ann("2")],
    whole: [bare("1"), ann("2")],
    reads: 2,
    ends: "found 2",
  },
  { what: "both have changed", rows: [ann("1"), ann("2")], whole: [bare("1"), bare("2")], reads: 2, ends: NO_MATCH },
  {
    what: "one row has the e-mail",
    rows: [bare("1", "Ann Smith"), ann("2")],
    whole: [null, ann("2")],
    reads: 1,
    ends: "found 2",
  },
  {
    what: "one row has the name",
    rows: [bare("1"), bare("2", "ann smith")],
    whole: [null, ann("2")],
    reads: 1,
    ends: "found 2",
  },
  {
    what: "the rows tell nothing",
    rows: [bare("1"), bare("2")],
    whole: [ann("1"), bare("2")],
    reads: 2,
    ends: "found 1",
  },
  {
    what: "the filter was ignored",
    rows: [ann("1", { email: "bob@mail.example" })],
    whole: [],
    reads: 0,
    ends: NO_MATCH,
  },
  {
    what: "two are confirmed",
    rows: [ann("1"), ann("2"), ann("3")],
    whole: [ann("1"), ann("2")],
    reads: 2,
    ends: "More than one",
  },
  {
    what: "26 are listed",
    rows: Array.from({ length: 26 }, (_, id) => ann(`${id}`)),
    whole: [],
    reads: 0,
    ends: "too many",
  },
  {
    what: "it is inactive by now",
    rows: [ann("1")],
    whole: [ann("1", { status: "inactive" })],
    reads: 1,
    ends: "is inactive",
  },
  {
    what: "it is a vendor by now",
    rows: [ann("1")],
    whole: [ann("1", { contact_type: "vendor" })],
    reads: 1,
    ends: "not a customer",
  },
  {
    what: "it has lost its e-mail",
    rows: [ann("1")],
    whole: [bare("1", "Ann Smith")],
    reads: 1,
    ends: "no longer match",
  },
  { what: "another one comes", rows: [ann("1")], whole: [ann("2")], reads: 1, ends: "a different customer" },
  {
    what: "none comes",
    rows: [ann("1")],
    whole: [null],
    reads: 1,
    ends: "did not return a possible customer's details",
  },
])("the list's rows are read in full, and $what: $ends", async ({ rows, whole, reads, ends }) => {
  // The place in `whole` sets the ID, so the first record answers "contacts/1" even if its own ID
  // is another. That is how a different customer can come back.
  const answers = new Map<string, JSONObject>(whole.map((contact, place) => [`contacts/${place + 1}`, { contact }]));
  const source = zohoWith(path => (path === "contacts" ? { contacts: rows } : answers.get(path)));
  expect(await found(source, ANN)).toContain(ends);
  // The two further requests are the one for the customer's own ID, which finds nothing here, and
  // the one for the list.
  expect(source.asked).toHaveLength(2 + reads);
});
