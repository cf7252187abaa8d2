/*
 * Checks the customer search: which spellings of a name find it, and which customers a query finds
 * and in what order. The first table searches a new index of two customers for each row, and the
 * second uses one shared index whose records each stand for a different kind of match.
 */
import { expect, test } from "vitest";
import { customerRecord } from "../../testing/records/customers";
import { DirectoryIndex } from "../directory/directoryIndex";
import { ACTIVE, CUSTOMER_SEARCH } from "./customerSearch";

/**
 * The accent and the apostrophe are there for the query "zoe oneil", and the mobile number has no
 * country code for the queries that start with +1.
 */
const PERSON = { id: "", name: "Zoë O'Neil", email: "", phone: "", mobile: "312 700 1234", isPrimary: false };
/**
 * Customer 6 is the only inactive one. Customers 5 and 7 swap name and contact name around
 * "Walk-in", to show that a customer's own name ranks before a contact's.
 */
const index = DirectoryIndex.of(CUSTOMER_SEARCH, [
  customerRecord({ id: "1", name: "Smithson Homes", phone: "(217) 444-0101" }),
  customerRecord({ id: "2", name: "Ann Smith", phone: "(217) 555-0102", email: "ann@example.com" }),
  customerRecord({ id: "3", name: "Builder 10", email: "smith@example.com" }),
  customerRecord({ id: "4", name: "Builder 9", people: [PERSON] }),
  customerRecord({ id: "5", name: "Walk-in", contactName: "Smith" }),
  customerRecord({ id: "6", name: "Smith", status: "Inactive" }),
  customerRecord({ id: "7", name: "A & B", contactName: "Walk-in" }),
]);

// Most rows need both sides to be simplified in the same way. Some letters have two accepted
// spellings: "ü" is found by "u" and by "ue", also when it is written as "u" with a combining
// mark. "&" can be read as "and" or ignored, so "smithsons" finds "Smith & Sons" too.
test.each([
  ["duc", "Nguyễn Văn Đức"],
  ["Đức", "Nguyen Van Duc"],
  ["lukasz", "Łukasz Wójcik"],
  ["ŁUKASZ", "Łukasz Wójcik"],
  ["strasse", "Straße 9"],
  ["jorgensen", "Jørgensen"],
  ["joergensen", "Jørgensen"],
  ["Jørgensen", "Joergensen"],
  ["muller", "Müller"],
  ["mueller", "Mu\u0308ller"],
  ["müller", "Mueller"],
  ["aegir thor", "Ægir Þór"],
  ["kapiolani", "Kapiʻolani"],
  ["smith and sons", "Smith & Sons"],
  ["smithsons", "Smith & Sons"],
  ["smith & sons", "Smith and Sons"],
  ["saint mary", "St. Mary's"],
  ["st marys", "Saint Mary's"],
  ["jones-smith", "Ann Smith-Jones"],
  ["smith,ann", "Ann Smith"],
  ["co-op", "The Coop"],
  ["o neil", "O'Neil"],
  ["Mrs. Lee", "Ann Lee"],
  ["Lee Builders, LLC", "Lee Builders"],
])("typing %j finds %s", (query, name) => {
  // The second customer must never be found, so a search that matches everything fails.
  const listed = [customerRecord({ id: "1", name }), customerRecord({ id: "2", name: "Ben Samuels" })];
  const found = DirectoryIndex.of(CUSTOMER_SEARCH, listed).search(query, 100, ACTIVE);
  expect(found.map(each => each.name)).toEqual([name]);
});

// For "SMITH", 5 has exactly that contact name, 1 has a name that starts with it, 3 an email that
// starts with it, and 2 has it later in the name. Without a group, 6 joins in front. A query of
// only signs lists all active customers by name, with "Builder 9" before "Builder 10". "smithann"
// would match customer 2 only if name and email were run together.
test.each([
  { what: "a whole name, then the start of a name, of an address, anywhere", query: "SMITH", found: "5132" },
  { what: "inactive customers when asked", query: "smith", group: "", found: "65132" },
  { what: "a customer of that name before those who only have such a contact", query: "Walk-in", found: "57" },
  { what: "by name and phone together", query: "smith 555", found: "2" },
  { what: "by a person, whatever the signs and accents", query: "zoe oneil", found: "4" },
  { what: "by a phone number written otherwise", query: "312-700.1234", found: "4" },
  { what: "by the number that a phone shows of its caller", query: "+13127001234", found: "4" },
  { what: "by that number with its spaces", query: "+1 (312) 700-1234", found: "4" },
  { what: "by a name and a number with the country's 1", query: "smith 1-217-555-0102", found: "2" },
  { what: "by an address that was copied with another name", query: "Annie S. <ann@example.com>", found: "2" },
  { what: "by a number that was copied from under a letter", query: "Tel. +1 (312) 700-1234 ext. 5", found: "4" },
  { what: "by a number whose owner has another name", query: "lee (217) 555-0102", found: "2" },
  { what: "all by name for nothing but signs", query: "?! -", found: "724315" },
  { what: "nobody by the end of one field and the start of the next", query: "smithann", found: "" },
  { what: "nobody by being active", query: "active", found: "" },
])("finds $what", ({ query, group = ACTIVE, found }) => {
  // Joining the IDs checks the order along with the members. This is unambiguous only while each
  // ID in the index is a single digit.
  expect(
    index
      .search(query, 100, group)
      .map(({ id }) => id)
      .join(""),
  ).toBe(found);
});
