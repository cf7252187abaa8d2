/*
 * Checks how a contact's JSON becomes a customer: which name is shown, whose contact details fill
 * the gaps, and how addresses are written and chosen for deliveries.
 */
import { expect, test } from "vitest";
import { zohoContact } from "../../testing/service/zoho/zohoCustomers";
import type { JSONObject } from "../values/json";
import { address, customer, place } from "./customerReader";

const read = (changes: JSONObject) => customer(zohoContact("1", "Ann Smith", changes), 1000);
/**
 * The spaces around the first name must be gone in the result, "Ann Smith".
 */
const ANN = { contact_person_id: "11", first_name: " Ann ", last_name: "Smith", email: "ann@a.example", phone: "1" };
const BOB = { contact_person_id: "12", first_name: "Bob", email: "bob@a.example" };
/**
 * The flag is text in capitals, and it still has to be read as true.
 */
const FLAGGED = { ...BOB, is_primary_contact: "TRUE" };
/**
 * The ZIP code is a number here and text in other rows; both must give the same address.
 */
const MAIN_STREET = { address: "1 Main St", city: "Springfield", state: "IL", zip: 62701, country: "USA" };

test.each([
  { changes: { contact_name: " ", company_name: " Acme " }, name: "Acme" },
  { changes: { contact_name: null }, name: "Unnamed customer" },
])("a customer without a name is $name", ({ changes, name }) => expect(read(changes).name).toBe(name));

// The first row lists the flagged person first, yet the one named by ID wins. In the last row the
// empty primary ID must not match the person who has no ID.
test.each([
  { who: "the one named", people: [FLAGGED, ANN], id: "11", contactName: "Ann Smith", email: ANN.email },
  { who: "the one flagged", people: [ANN, FLAGGED], id: "99", contactName: "Bob", email: BOB.email },
  { who: "the only one", people: [BOB], id: "99", contactName: "Bob", email: BOB.email },
  { who: "none of two, even without an ID", people: [{ first_name: "Eve" }, BOB], id: "", contactName: "", email: "" },
])("the primary person is $who", ({ people, id, contactName, email }) =>
  expect(read({ contact_persons: people, primary_contact_id: id })).toMatchObject({ contactName, email }),
);

// A phone of only spaces counts as missing, so the person's is used. The names aren't mixed: the
// contact's last name alone gives "Jones", not "Ann Jones".
test("a contact's own fields come before its person's", () =>
  expect(read({ contact_persons: [ANN], last_name: "Jones", email: "own@a.example", phone: " " })).toMatchObject({
    contactName: "Jones",
    email: "own@a.example",
    phone: "1",
  }));

// Without a state, the ZIP code follows the city after a space on the envelope but after a comma
// on one line.
test.each([
  {
    json: { attention: "Front desk", ...MAIN_STREET },
    lines: "Front desk\n1 Main St\nSpringfield, IL 62701\nUSA",
    line: "1 Main St, Springfield, IL 62701, USA",
  },
  { json: { street2: "Unit 2", state: "IL", zip: "62701" }, lines: "Unit 2\nIL 62701", line: "Unit 2, IL 62701" },
  { json: { city: "Springfield", zip: "62701" }, lines: "Springfield 62701", line: "Springfield, 62701" },
])("an address is $line", ({ json, lines, line }) => expect([address(json), place(json)]).toEqual([lines, line]));

// A state and a country are too little to use the shipping address, so the billing address is
// taken although it has only a state. Text in place of an address object counts as no address.
test.each([
  { shipping: { city: "Dayton" }, billing: MAIN_STREET, delivery: "Dayton" },
  { shipping: { state: "OH", country: "USA" }, billing: { state: "IL" }, delivery: "IL" },
  { shipping: "Dayton", billing: {}, delivery: null },
])("deliveries go to $delivery", ({ shipping, billing, delivery }) =>
  expect(read({ shipping_address: shipping, billing_address: billing }).deliveryAddress).toBe(delivery),
);
