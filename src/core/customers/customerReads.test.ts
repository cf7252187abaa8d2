import { expect, test } from "vitest";
import { zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { zohoWith } from "../../testing/service/zohoSource";
import { isAccessDenied } from "../zoho/accessDenied";
import { readCustomerDetail, readCustomers } from "./customerReads";

const MORE = { page_context: { has_more_page: true } };
/**
 * The type has extra spaces and a capital letter, and must still count as a customer.
 */
const ANN = zohoContact("1", "Ann", { contact_type: " Customer " });
const VENDOR = zohoContact("2", "Hinges Inc.", { contact_type: "vendor" });

// The first page yields no customer at all, so reading on must depend on Zoho's flag and not on
// the customers found. Pages are counted from 1.
test("vendors are left out, and a page of nothing else doesn't end the list", async () => {
  const pages = [{ contacts: [VENDOR], ...MORE }, { contacts: [ANN, zohoContact("3", "Bob", { status: "inactive" })] }];
  const customers = await readCustomers(zohoWith((_, page) => pages[page - 1]));
  expect(customers).toMatchObject([{ name: "Ann", fetchedAt: 5_000, isDetail: false }, { name: "Bob" }]);
});

// In the last row every page repeats the same contact and promises more, so the list can never be
// completed.
test.each([
  { answer: {}, said: "incomplete customer directory" },
  { answer: { contacts: [ANN, { contact_id: "2" }] }, said: "without its ID or type" },
  { answer: { contacts: [{ contact_type: "vendor" }] }, said: "without its ID or type" },
  { answer: { contacts: [ANN], ...MORE }, said: "pagination did not finish" },
])("a list is refused: $said", ({ answer, said }) =>
  expect(readCustomers(zohoWith(() => answer))).rejects.toThrow(said),
);

// The first row has a valid contact ready, so only the check of the ID can refuse it. In the third
// the ID matches but the type doesn't, and in the last the type is right but the contact is
// another one.
test.each([
  { id: "1/x", answer: { contact: ANN }, said: "Invalid Zoho customer ID." },
  { id: "1", answer: {}, said: "did not return this customer's details" },
  { id: "2", answer: { contact: VENDOR }, said: "not identified as a customer" },
  { id: "3", answer: { contact: ANN }, said: "a different contact" },
])("a detail is refused: $said", async ({ id, answer, said }) => {
  const source = zohoWith(() => answer);
  await expect(readCustomerDetail(source, id)).rejects.toThrow(said);
});

// The error goes to isAccessDenied. If the read succeeded, the list of customers would be compared
// with the boolean and the test would fail.
test.each([
  { code: 57, isDenied: true },
  { code: 9, isDenied: false },
])("Zoho's code $code is a denial: $isDenied", async ({ code, isDenied }) =>
  expect(await readCustomers(zohoWith(() => ({ code }))).catch(isAccessDenied)).toBe(isDenied),
);
