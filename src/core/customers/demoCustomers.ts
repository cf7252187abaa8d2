/*
 * Supplies a fixed set of made-up customers. The contacts are raw JSON that is built once, when
 * the module loads, with two small helpers for people and addresses. Each call then passes them
 * through the `customer` reader, so the demo records take shape by that reader's rules instead of
 * being written out as finished objects.
 */
import type { JSONObject } from "../values/json";
import type { Customer } from "./customer";
import { customer } from "./customerReader";

/** Company names of demo customers, by customer ID. The demo's other records use them too. */
export const DEMO_COMPANIES = {
  "201": "Alder Lane Kitchens · Demo",
  "202": "Bluestem Builders · Demo",
  "203": "Copper Creek Remodeling · Demo",
} as const;

/**
 * The entries differ on purpose in what they leave out: 204 has a contact name but no company, 205
 * has no address, and 203 has no shipping address. Only 206 sets a status.
 */
const CONTACTS: readonly JSONObject[] = [
  {
    contact_id: "201",
    company_name: DEMO_COMPANIES["201"],
    contact_persons: [person("211", "Avery", "Morgan", "0101", true), person("212", "Riley", "Chen", "0102")],
    billing_address: springfield("120 Sample Street", { street2: "Suite 4" }),
    shipping_address: springfield("48 Demo Yard Road", { attention: "Loading dock" }),
  },
  {
    contact_id: "202",
    company_name: DEMO_COMPANIES["202"],
    mobile: "(217) 555-0123",
    contact_persons: [person("221", "Jordan", "Smith", "0122", true)],
    billing_address: springfield("7 Sample Court"),
    shipping_address: springfield("7 Sample Court"),
  },
  {
    contact_id: "203",
    company_name: DEMO_COMPANIES["203"],
    contact_persons: [person("231", "Casey", "Rivera", "0133", true)],
    billing_address: springfield("903 Demo Avenue"),
  },
  {
    contact_id: "204",
    contact_name: "Taylor O'Neil · Demo",
    contact_persons: [person("241", "Taylor", "O'Neil", "0144", true)],
    billing_address: springfield("15 Sample Lane"),
  },
  {
    contact_id: "205",
    company_name: "Dovetail Interiors · Demo",
    contact_persons: [person("251", "Quinn", "Patel", "0155", true)],
  },
  {
    contact_id: "206",
    company_name: "Elm Row Rentals · Demo",
    status: "inactive",
    contact_persons: [person("261", "Drew", "Novak", "0166", true)],
    billing_address: springfield("66 Demo Row"),
  },
];

export function demoCustomers(now: number): readonly Customer[] {
  // The contact is spread last, so its own fields win over the defaults: 206 stays "inactive",
  // while the others become "active".
  return CONTACTS.map(contact => customer({ contact_type: "customer", status: "active", ...contact }, now, true));
}

/**
 * `line` is the last four digits of the phone number, so "0101" gives "(217) 555-0101". The email
 * is built from the first name alone, so two people with the same first name would share an
 * address.
 */
function person(id: string, first: string, last: string, line: string, isPrimary = false): JSONObject {
  return {
    contact_person_id: id,
    first_name: first,
    last_name: last,
    email: `${first.toLowerCase()}@demo.example`,
    phone: `(217) 555-${line}`,
    is_primary_contact: isPrimary,
  };
}

function springfield(street: string, more: JSONObject = {}): JSONObject {
  // `more` comes last, so it can add fields such as `street2` and would also replace the city or
  // ZIP code.
  return { address: street, city: "Springfield", state: "IL", zip: "62701", country: "USA", ...more };
}
