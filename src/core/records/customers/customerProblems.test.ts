/*
 * Checks the messages and their order that `customerFieldProblems` gives for edits of one
 * customer. The cases lay their changes over ANN and pass ANN itself as the values read before, so
 * only what differs from her is validated.
 */
import { expect, test } from "vitest";
import { AddressFields } from "../addressFields";
import { CustomerFields } from "./customerFields";
import { customerFieldProblems } from "./customerProblems";

/**
 * Parsing leaves `mobile` null because the data has none. The empty text makes the messages
 * mention the mobile number.
 */
const ANN: CustomerFields = { ...CustomerFields.parse({ name: "Ann Smith", firstName: "Ann" }), mobile: "" };
/**
 * Compared with ANN, the first name was removed here, so its absence counts as a new problem once
 * another contact field is filled.
 */
const NAMELESS = { ...ANN, firstName: "" };
const NO_MOBILE = "Enter the contact's first name, or clear their last name, email and phone.";
const INVALID_EMAIL = "Enter a valid email address, or leave it empty.";

// Limits count characters, not UTF-16 units: 200 emoji take 400 units and still pass. The street
// of exactly 500 characters passes too, while the zip code of 51 is one too long.
test.each<{ what: string; fields: Partial<CustomerFields>; problems: readonly string[] }>([
  { what: "a customer with nothing but a name", fields: { ...NAMELESS }, problems: [] },
  { what: "spaces for a name", fields: { name: " " }, problems: ["Enter a display name."] },
  {
    what: "a name of 201 characters",
    fields: { name: "x".repeat(201) },
    problems: ["Display name can be at most 200 characters."],
  },
  { what: "200 characters of two units each", fields: { name: "👩".repeat(200) }, problems: [] },
  {
    what: "a tab in the phone",
    fields: { phone: "614\t555" },
    problems: ["Phone can't have line breaks or control characters."],
  },
  { what: "a long mobile", fields: { mobile: "5".repeat(51) }, problems: ["Mobile can be at most 50 characters."] },
  {
    what: "addresses that are too long",
    fields: {
      billing: { ...AddressFields.empty, address: "x".repeat(500), zip: "5".repeat(51) },
      shipping: { ...AddressFields.empty, street2: "x".repeat(256), city: "Colum\u2028bus" },
    },
    problems: [
      "Billing zip code can be at most 50 characters.",
      "Shipping street line 2 can be at most 255 characters.",
      "Shipping city can't have line breaks or control characters.",
    ],
  },
  { what: "a last name alone", fields: { ...NAMELESS, lastName: "Smith", mobile: null }, problems: [NO_MOBILE] },
  {
    what: "a mobile alone",
    fields: { ...NAMELESS, mobile: "614" },
    problems: ["Enter the contact's first name, or clear their last name, email, phone and mobile."],
  },
])("$what", ({ fields, problems }) => expect(customerFieldProblems({ ...ANN, ...fields }, ANN)).toEqual(problems));

test.each([
  ["ann@smith.example", true],
  ["ann.b+c@mail.smith.example", true],
  ["ann@smith", false],
  ["ann smith@mail.example", false],
  ["@mail.example", false],
  ["ann@smith@mail.example", false],
  ["ann@mail..example", false],
  ["ann@mail.example.", false],
])("%s is an email address: %s", (email, isValid) => {
  // ANN has no email, so all these addresses count as changed and reach the check.
  expect(customerFieldProblems({ ...ANN, email }, ANN)).toEqual(isValid ? [] : [INVALID_EMAIL]);
});
