/*
 * Checks how a message's recipient and document are gathered from Zoho, and which document fields
 * count as a change. The recipient rules are tested on bare contact records, without a service.
 * The full read runs against a small fake that answers two paths, one for the invoice and one for
 * its customer. The last test changes a document one field at a time and compares the messageBasis
 * strings.
 */
import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import { zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { zohoWith } from "../../testing/service/zohoSource";
import { dec } from "../values/decimal";
import type { JSONObject } from "../values/json";
import { contactPerson, documentMessageSource, messageBasis } from "./documentMessageSource";

const ANN = { contact_person_id: "1", first_name: "Ann", email: "ann@mail.example", phone: "1", mobile: "2" };
const BOB = { contact_person_id: "2", first_name: "Bob", email: "bob@mail.example", phone: "3" };
/**
 * Blank strings, not null, stand for a recipient who couldn't be determined.
 */
const NOBODY = { firstName: "", email: "", phone: "" };

// Each field falls back by itself: in the second case the office e-mail stays while the name and
// phone come from Bob, because a blank mobile counts as missing. In the third case the primary ID
// points to Bob and outranks the mark on Ann. With two people and neither an ID nor a mark, nobody
// is picked, since a guess could address the wrong person.
test.each<{ what: string; contact: JSONObject; person: object }>([
  {
    what: "the contact's own, and their mobile",
    contact: { ...ANN, contact_persons: [BOB] },
    person: { firstName: "Ann", email: "ann@mail.example", phone: "2" },
  },
  {
    what: "the only person's, where the contact has none",
    contact: { email: "office@mail.example", mobile: " ", contact_persons: [BOB] },
    person: { firstName: "Bob", email: "office@mail.example", phone: "3" },
  },
  {
    what: "those of the person with the primary ID",
    contact: { primary_contact_id: "2", contact_persons: [{ ...ANN, is_primary_contact: true }, BOB] },
    person: { firstName: "Bob" },
  },
  {
    what: "those of the person marked as primary",
    contact: { contact_persons: [ANN, { ...BOB, is_primary_contact: "True" }] },
    person: { firstName: "Bob" },
  },
  { what: "nobody's of several", contact: { contact_persons: [ANN, BOB] }, person: NOBODY },
])("the details are $what", ({ contact, person }) => expect(contactPerson(contact)).toMatchObject(person));

/**
 * Builds a source that knows invoice 501 and contact 201. A null contact gives an answer without a
 * contact field, which is how the missing customer is tested.
 */
function zohoOf(invoice: JSONObject | null, contact: JSONObject | null) {
  return zohoWith(path => {
    if (path === "contacts/201") return contact ? { contact } : {};
    return path === "invoices/501" && invoice ? { invoice } : undefined;
  });
}

test("a message is filled in from the document and its customer, as they are now", async () => {
  const source = zohoOf(zohoDocument("invoices", "501"), { contact_id: "201", ...ANN });
  expect(await documentMessageSource(source, "invoices", "501")).toMatchObject({
    document: { number: "INV-501", isDetail: true },
    person: { firstName: "Ann" },
  });
});

test.each([
  { customer: "", contact: null, said: "This invoice has no customer in Zoho. Add one in Zoho first." },
  { customer: "201", contact: null, said: "Zoho Books did not return this invoice's customer." },
  { customer: "201", contact: { contact_id: "202" }, said: "Zoho Books did not return this invoice's customer." },
])("no message is filled in: $said", async ({ customer, contact, said }) => {
  // The first case stops at the empty customer ID, before a contact is asked for. In the last,
  // contact 202 comes back for 201 and must be refused like a missing one.
  const source = zohoOf(zohoDocument("invoices", "501", { customer_id: customer }), contact);
  await expect(documentMessageSource(source, "invoices", "501")).rejects.toThrow(said);
});

test.each([
  { kind: "quotes", counts: ["customerID", "number", "total", "currency", "expiryDate"] },
  { kind: "invoices", counts: ["customerID", "number", "total", "currency", "balance", "dueDate"] },
  { kind: "retainerInvoices", counts: ["customerID", "number", "total", "currency", "balance", "dueDate"] },
  { kind: "salesOrders", counts: ["customerID", "number", "total", "currency"] },
] as const)("a message about $kind rests on its $counts", ({ kind, counts }) => {
  // The changes hold a new value for fields of every kind, so a field that doesn't matter to this
  // kind must leave the basis alone. Status is in none of the lists: a customer viewing the
  // document is no reason to check the message again.
  const before = documentOf(kind);
  const changes = {
    customerID: "202",
    number: "N-2",
    total: dec("7"),
    currency: "CAD",
    balance: dec("8"),
    dueDate: "2026-03-01",
    expiryDate: "2026-03-02",
    status: "viewed",
  };
  const isOther = (field: string, value: unknown) =>
    messageBasis({ ...before, [field]: value }) !== messageBasis(before);
  const found = Object.entries(changes).filter(([field, value]) => isOther(field, value));
  // The order matters here: the fields are found in the order of the changes object, so the lists
  // above have to follow it.
  expect(found.map(([field]) => field)).toEqual(counts);
});
