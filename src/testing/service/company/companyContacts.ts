import type { JSONObject } from "../../../core/values/json";
import { normalize } from "../../../core/values/text";
import { EXEMPTION_IDS, TAX_IDS } from "../zoho/zohoBooks";
import { zohoContact } from "../zoho/zohoCustomers";

const FIRST_NAMES = `Ann Bill Carmen Dale Elena Frank Grace Hassan Irene José Kim Luis Maria Nate Olivia Priya Ray Susan
  Tom Uma Victor Wendy Zoë`.split(/\s+/);
const LAST_NAMES = `Smith Alvarez Becker Chen Dawson Edwards Fischer García Hughes Ivanov Jackson Kowalski Lindqvist
  Müller Nguyen O'Neil Patel Quinn Robinson Schneider Thompson Underwood Vasquez Walker Yoder Zimmerman Brooks Carter
  Miller`.split(/\s+/);
const TRADES = ["Builders", "Remodeling", "Kitchens & Baths", "Construction LLC", "Property Management"];
const STREETS = [
  "Maple Street",
  "Oak Avenue",
  "Mill Road",
  "Lakeview Drive",
  "High Street",
  "Orchard Lane",
  "Elm Court",
];
const TOWNS = [
  { city: "Columbus", zip: "43215" },
  { city: "Dublin", zip: "43017" },
  { city: "Westerville", zip: "43081" },
  { city: "Grove City", zip: "43123" },
];
const LONG_NAMES = [
  "The Residences at Upper Arlington Riverside Commons Condominium Owners' Association, Buildings 4 to 11",
  "Featherstonehaugh-Wojciechowski Historic Home Restoration and Custom Millwork Partners of Central Ohio LLC",
  "Schwarzenberger, Papadopoulos & Vanderhoeven General Contracting and Tenant Improvement Services Inc.",
];

/** Starts again at the beginning after the last value. */
export function nth<Value>(values: readonly Value[], place: number): Value {
  return values[place % values.length] as Value;
}

/** Invented contacts, always the same: homeowners, every third a business, and a few inactive contacts and vendors. */
export function companyContacts(count: number): readonly JSONObject[] {
  return Array.from({ length: count }, (_, place) => {
    const isVendor = place % 30 === 29;
    const primary = { ...person(place), is_primary_contact: true };
    const trade = isVendor ? "Hardware Supply" : place % 3 === 1 ? nth(TRADES, place) : null;
    const company = LONG_NAMES[place] ?? (trade && `${nth(LAST_NAMES, place)} ${trade}`);
    const site = company ? { attention: "Site office", ...address(place + count) } : address(place);
    return zohoContact(String(3_000_001 + place), company ?? `${nth(FIRST_NAMES, place)} ${nth(LAST_NAMES, place)}`, {
      company_name: company ?? "",
      contact_type: isVendor ? "vendor" : "customer",
      status: place % 25 === 24 ? "inactive" : "active",
      contact_persons: company ? [primary, person(place + count)] : [primary],
      billing_address: address(place),
      shipping_address: place % 5 === 4 ? {} : site,
      ...taxTreatment(place),
    });
  });
}

function taxTreatment(place: number): JSONObject {
  if (place % 21 === 7) return { is_taxable: false, tax_exemption_id: EXEMPTION_IDS.resale };
  return { is_taxable: true, tax_id: place % 21 === 5 ? TAX_IDS.ohio : "" };
}

function person(place: number): JSONObject {
  const [first, last] = [nth(FIRST_NAMES, place), nth(LAST_NAMES, place)];
  const line = `555-${String(100 + place).padStart(4, "0")}`;
  return {
    contact_person_id: String(3_100_001 + place),
    first_name: first,
    last_name: last,
    email: place % 11 === 10 ? "" : `${normalize(first)}.${normalize(last)}@mail.example`,
    phone: `(614) ${line}`,
    mobile: place % 2 === 0 ? `(380) ${line}` : "",
    is_primary_contact: false,
  };
}

function address(place: number): JSONObject {
  const street = `${12 + ((place * 137) % 4800)} ${nth(STREETS, place)}`;
  return { address: street, ...nth(TOWNS, place), state: "OH", country: "U.S.A." };
}
