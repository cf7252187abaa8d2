/*
 * Checks what customersPane returns for an app model that runs on test Zoho contacts. A test sets
 * up the contacts with officeOf, brings the list up with lookUp, and compares the pane with the
 * expected texts. The pane is a snapshot, so it is computed again after a change to the app. The
 * `denied` array is shared with the model, which lets a test refuse or grant access midway by
 * pushing or popping an entry.
 */
import { expect, test } from "vitest";
import type { JSONObject } from "../../core/values/json";
import { atRest, lookUp, officeModel } from "../../testing/people/office";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { customersPane } from "./customersState";

function officeOf(contacts: readonly JSONObject[], denied: readonly string[] = []) {
  const zoho = new ZohoRecords();
  zoho.of(Contacts).all = contacts;
  return officeModel(zoho, denied);
}

/**
 * The fixed ID 201 lets tests select this contact and deny its detail as "contacts/201".
 */
const ann = (changes: JSONObject = {}) => zohoContact("201", "Ann Smith", changes);

// The first case drops a company that equals the name. The others show the order of preference for
// the contact: email, then phone, then mobile. With both numbers given, 555-0101 wins because it
// is the phone.
test.each([
  { has: { company_name: "Ann Smith" }, company: "", contact: "" },
  { has: { company_name: "Smith Homes", mobile: "555-0102" }, company: "Smith Homes", contact: "555-0102" },
  { has: { phone: "555-0101", mobile: "555-0102" }, company: "", contact: "555-0101" },
  { has: { email: "ann@mail.example", phone: "555-0101" }, company: "", contact: "ann@mail.example" },
])("a customer with $has is listed with “$company” and “$contact”", async ({ has, company, contact }) => {
  const pane = customersPane(await lookUp(officeOf([ann(has)]), "customers"));
  // The only result is selected without a further call, so the detail is filled as well.
  expect(pane).toMatchObject({ rows: [{ company, contact, selected: true }], detail: { company } });
  expect(pane.footer).toBe("1 shown · 1 customer");
});

test("an address is said to be missing only once the customer has been read", async () => {
  const denied: string[] = [];
  // With Al in the list too, Ann's detail is still unread when access to it is denied below.
  const app = officeOf([zohoContact("200", "Al Adams"), ann({ billing_address: { address: "1 Main St" } })], denied);
  const addresses = () => customersPane(app).detail?.addresses.map(({ value, placeholder }) => placeholder ?? value);
  await lookUp(app, "customers");
  // Denied only after the list has loaded, so the directory stays usable and just the detail read
  // fails.
  denied.push("contacts/201");
  app.customers.selectByID("201");
  expect(addresses()).toEqual(["Loading address…", "Loading address…"]);

  await atRest(app);
  // The refused read leaves the customer without detail. Its addresses are therefore unknown,
  // which must not be shown as "Not provided".
  expect(addresses()).toEqual(["Refresh customer to load address", "Refresh customer to load address"]);
  expect(customersPane(app).detail).toMatchObject({
    needsAccess: true,
    freshness: expect.stringMatching(/^Directory/),
  });

  denied.pop();
  app.customers.refreshSelected();
  await atRest(app);
  // Now the detail is known, so the empty shipping address can be called missing.
  expect(addresses()).toEqual(["1 Main St", "Not provided"]);
  expect(customersPane(app).detail).toMatchObject({
    needsAccess: false,
    freshness: expect.stringMatching(/^Customer/),
  });
});

test("a contact person has only the ways to be reached that are known", async () => {
  const app = officeOf([ann({ contact_persons: [{ contact_person_id: "211", mobile: "555-0102" }] })]);
  // `toMatchObject` also compares array lengths, so an empty Email or Phone field would fail here.
  // The name is the fallback for a person without one.
  expect(customersPane(await lookUp(app, "customers")).detail?.people).toMatchObject([
    { name: "Contact person", fields: [{ label: "Mobile", value: "555-0102" }] },
  ]);
});

test("an empty list says why, and offers what helps", async () => {
  const denied = ["contacts"];
  const app = officeOf([ann()], denied);
  const empty = () => customersPane(app).empty;
  app.search.switchMode("customers");
  // Checked before anything is awaited, while the first load is still running.
  expect(customersPane(app)).toMatchObject({
    footer: "",
    empty: { title: "Loading customers…", message: null, action: null },
  });

  await lookUp(app, "customers");
  expect(empty()).toMatchObject({ title: "Enable customer search", action: "settings" });

  denied.pop();
  // The directory loads this time, so its count is above zero and the message gives a search tip.
  // The spaces around the query don't appear in the offer to search invoices.
  await lookUp(app, "customers", " inv-12 ");
  expect(empty()).toMatchObject({
    title: "No matching customers",
    message: "Try part of a name, email, or phone number.",
    action: "sync",
    numberModes: [{ mode: "invoices", label: "Search Invoices for inv-12 · Ctrl+6" }],
  });
});

test("where all whom a search finds are inactive, a filter hides them, and nobody is told that there are none", async () => {
  const contacts = [ann({ status: "inactive" }), zohoContact("202", "Ann Smithson", { status: "inactive" })];
  const app = await lookUp(officeOf(contacts), "customers", "ann");
  const hidden = { message: null, showAll: "Show inactive customers", action: null };
  // Both matches are hidden, so the text names neither of them. The sync action gives way to the
  // button that shows inactive customers.
  expect(customersPane(app).empty).toMatchObject({ title: "A filter hides all matching customers.", ...hidden });
  app.customers.query = "";
  expect(customersPane(app).empty).toMatchObject({ title: "A filter hides all customers.", ...hidden });
  app.customers.showAll();
  expect(customersPane(app)).toMatchObject({ filteredOut: null, empty: null });
});

test("nobody is taken for an inactive customer whose name was typed", async () => {
  const contacts = [ann({ status: "inactive" }), zohoContact("202", "Ann Smithson")];
  // The typed name is exactly that of the inactive customer, but also the beginning of "Ann
  // Smithson". Selecting the visible row could put the wrong person on a quote.
  const app = await lookUp(officeOf(contacts), "customers", "ann smith");
  const { customers } = app;
  expect(customersPane(app)).toMatchObject({
    filteredOut: { text: "A filter hides Ann Smith.", showAll: "Show inactive customers" },
    rows: [{ name: "Ann Smithson", selected: false }],
    detail: null,
  });
  customers.showAll();
  expect(customers.selected?.name).toBe("Ann Smith");
});

test("a customer is marked as the quote's once Books has matched them, and an inactive one can't be used", async () => {
  const app = await lookUp(officeOf([ann(), zohoContact("202", "Bo Lee", { status: "inactive" })]), "customers");
  const shown = () => ({ ...customersPane(app).detail, marks: customersPane(app).rows.map(row => row.quoteCustomer) });
  // Bo is inactive and has to be listed before he can be selected below.
  app.customers.includeInactive = true;
  expect(shown()).toMatchObject({ useLabel: "Use for quote", useDisabled: false });

  app.quoteActions.addSelectedToQuote();
  // No row is marked yet, because the quote has no matched customer until Books answers.
  expect(shown()).toMatchObject({ useLabel: "Matching in Books…", useDisabled: true, marks: [false, false] });
  await expect.poll(shown).toMatchObject({ useLabel: "Quote customer", useDisabled: false, marks: [true, false] });

  app.customers.selectByID("202");
  // Matching is over and Bo isn't the quote's customer, so only his inactive status disables the
  // button.
  expect(shown()).toMatchObject({ useLabel: "Use for quote", useIsQuoteCustomer: false, useDisabled: true });
});
