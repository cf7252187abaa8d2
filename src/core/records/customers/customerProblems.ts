/*
 * Validates an edited customer against the values read before and returns the messages in display
 * order: the customer's own texts, billing, shipping, then the contact. The field rules go through
 * `changedProblems`, which skips unchanged values. Rules that need several fields work on a
 * `Contact` derived from both versions, so that they too are judged by what changed.
 */
import { trim } from "../../values/text";
import type { AddressFields, AddressKey } from "../addressFields";
import { changedProblems, type ValueRules } from "../changedProblems";
import { lineProblems } from "../typedText";
import type { CustomerFields } from "./customerFields";

const TEXTS: ValueRules<CustomerFields> = {
  name: name => (trim(name) === "" ? ["Enter a display name."] : line("Display name", 200)(name)),
  company: line("Company", 200),
  firstName: line("First name", 100),
  lastName: line("Last name", 100),
  email: line("Email", 100),
  phone: line("Phone", 50),
  // Null means that the service gave no mobile number. It is checked as an empty text, which has
  // no problems.
  mobile: mobile => line("Mobile", 50)(mobile ?? ""),
};

const ADDRESS_LIMITS: { readonly [Key in AddressKey]: readonly [label: string, longest: number] } = {
  attention: ["attention", 100],
  address: ["street", 500],
  street2: ["street line 2", 255],
  city: ["city", 100],
  state: ["state", 100],
  zip: ["zip code", 50],
  country: ["country", 100],
};
/**
 * These run while the module loads, so `ADDRESS_LIMITS` must be declared above them.
 */
const [BILLING, SHIPPING] = [addressRules("Billing"), addressRules("Shipping")];

interface Contact {
  readonly email: string;
  /** Error message if the contact lacks a first name. Empty if valid. */
  readonly missing: string;
}

/**
 * The email's length is checked in `TEXTS`, its form here. An email can fail both, and the length
 * is then reported first.
 */
const CONTACT: ValueRules<Contact> = {
  email: email =>
    trim(email) === "" || isEmailAddress(trim(email)) ? [] : ["Enter a valid email address, or leave it empty."],
  missing: missing => (missing === "" ? [] : [missing]),
};

/** Reasons why the changes can't be saved. The user sees the first. */
export function customerFieldProblems(typed: CustomerFields, read: CustomerFields): readonly string[] {
  return [
    ...changedProblems(TEXTS, typed, read),
    ...changedProblems(BILLING, typed.billing, read.billing),
    ...changedProblems(SHIPPING, typed.shipping, read.shipping),
    ...changedProblems(CONTACT, contactOf(typed), contactOf(read)),
  ];
}

function line(label: string, longest: number): (text: string) => readonly string[] {
  // Trimming first keeps spaces around a text from counting towards the limit.
  return text => lineProblems(label, trim(text), longest);
}

function addressRules(heading: string): ValueRules<AddressFields> {
  const rules = Object.entries(ADDRESS_LIMITS).map(([key, [label, longest]]) => [
    key,
    line(`${heading} ${label}`, longest),
  ]);
  return Object.fromEntries(rules);
}

/**
 * Returns the contact's email, and an error message if the first name is missing. The error is ignored if the name was
 * missing before.
 */
function contactOf({ firstName, lastName, email, phone, mobile }: CustomerFields): Contact {
  const others = mobile === null ? "last name, email and phone" : "last name, email, phone and mobile";
  // Joining the texts finds out whether at least one is filled. With no first name, a phone of
  // "614" gives the error, but four blank fields don't.
  const isNameless = trim(firstName) === "" && trim(lastName + email + phone + (mobile ?? "")) !== "";
  return { email, missing: isNameless ? `Enter the contact's first name, or clear their ${others}.` : "" };
}

function isEmailAddress(text: string): boolean {
  // The domain needs at least two parts without empty ones, so "ann@smith" and "ann@mail..example"
  // fail.
  return /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(text);
}
