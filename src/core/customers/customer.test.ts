/*
 * Checks the text copied for a customer and the link to the customer's page in Zoho Inventory.
 */
import { expect, test } from "vitest";
import { customerRecord } from "../../testing/records/customers";
import { customerCopySummary, customerURL } from "./customer";

// The first row's company equals the customer's name, so its line is left out. The time is the
// record's `fetchedAt` of 1000 milliseconds.
test.each([
  { changes: { company: "Ann Smith" }, text: "Ann Smith" },
  {
    changes: { company: "Acme", email: "ann@a.example", mobile: "555", shippingAddress: "1 Main St\nDayton" },
    text: "Ann Smith\nCompany: Acme\nEmail: ann@a.example\nMobile: 555\n\nShipping address:\n1 Main St\nDayton",
  },
])("the copied text has only what the customer has", ({ changes, text }) =>
  expect(customerCopySummary(customerRecord(changes))).toBe(`${text}\n\nChecked: 1970-01-01T00:00:01Z`),
);

// An ID with a slash would lead to another path, so there is no link at all.
test.each([
  { id: "201", url: "https://inventory.zoho.eu/app/700#/contacts/201" },
  { id: "201/../x", url: null },
])("customer $id has the page $url", ({ id, url }) => expect(customerURL("eu", "700", id)).toBe(url));
