/*
 * Turns the JSON of a Zoho contact into a Customer, and refuses contacts that aren't customers or
 * have no ID. The contact's own fields come first, and the gaps are filled from its primary
 * contact person, who is chosen from the list of people. Texts pass through `fieldText`, so a
 * missing field ends up as an empty string and `||` can move on to the next source. The address
 * functions share one helper that joins only the parts that are present.
 */
import type { AnswerKeys } from "../directory/leftOut";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { joinPresent } from "../values/text";
import { fieldText } from "../zoho/fields";
import type { Customer, CustomerPerson } from "./customer";

export const UNNAMED_CUSTOMER = "Unnamed customer";

const PEOPLE = "contact_persons";

/**
 * Keys of Zoho's JSON from which each field is read. A field with a fallback lists both sources,
 * as `deliveryAddress` does. readCustomerDetail hands this table to `notingLeftOut` together with
 * the record.
 */
export const CUSTOMER_KEYS: AnswerKeys<Customer> = {
  name: ["contact_name"],
  company: ["company_name"],
  contactName: ["first_name", "last_name", PEOPLE],
  email: ["email", PEOPLE],
  phone: ["phone", PEOPLE],
  mobile: ["mobile", PEOPLE],
  status: ["status"],
  billingAddress: ["billing_address"],
  shippingAddress: ["shipping_address"],
  deliveryAddress: ["shipping_address", "billing_address"],
  people: [PEOPLE],
};

export function isCustomerContact(json: JSONObject): boolean {
  // Spaces and capitals don't matter: " Customer " counts as a customer.
  return fieldText(json.contact_type).toLowerCase() === "customer";
}

/**
 * Throws for a vendor, so a caller with a mixed list has to check isCustomerContact first.
 * `isDetail` may be true only for a contact that was requested by itself, because rows of the list
 * lack addresses.
 */
export function customer(json: JSONObject, fetchedAt: number, isDetail = false): Customer {
  if (!isCustomerContact(json)) throw TessanError.message("This contact is not identified as a customer by Zoho.");
  const id = JSONValue.string(json.contact_id);
  // An error here fails the whole read, so a list is never accepted with a customer silently
  // missing.
  if (!id) {
    throw TessanError.message("Zoho returned a customer without an ID. The previous customer directory was kept.");
  }
  const people = peopleOf(json);
  // Each gap is filled separately: the phone can be the contact's own while the mobile number is
  // this person's.
  const primary = primaryPerson(json, people);
  const company = fieldText(json.company_name);
  return {
    id,
    name: fieldText(json.contact_name) || company || UNNAMED_CUSTOMER,
    company,
    contactName: fullName(json) || (primary?.name ?? ""),
    email: primaryEmail(json),
    phone: fieldText(json.phone) || (primary?.phone ?? ""),
    mobile: fieldText(json.mobile) || (primary?.mobile ?? ""),
    status: fieldText(json.status),
    billingAddress: address(objectValue(json.billing_address)),
    shippingAddress: address(objectValue(json.shipping_address)),
    deliveryAddress: deliveryAddress(json),
    people,
    fetchedAt,
    isDetail,
  };
}

/** Email of the contact, or else of its primary contact person. */
export function primaryEmail(json: JSONObject): string {
  // The people are parsed only if the contact has no email of its own.
  return fieldText(json.email) || (primaryPerson(json, peopleOf(json))?.email ?? "");
}

/** Shipping address on one line, or else the billing address. Null if there is none. */
export function deliveryAddress(json: JSONObject): string | null {
  const shipping = objectValue(json.shipping_address);
  // One address is used as a whole, and parts of the two are never combined. If shipping has only
  // a state and there is no billing address, `place` returns an empty string and the result is
  // null.
  return place(isLocated(shipping) ? shipping : objectValue(json.billing_address)) || null;
}

export function customerPerson(json: JSONObject): CustomerPerson {
  return {
    id: JSONValue.string(json.contact_person_id) ?? "",
    name: fullName(json),
    email: fieldText(json.email),
    phone: fieldText(json.phone),
    mobile: fieldText(json.mobile),
    isPrimary: JSONValue.bool(json.is_primary_contact) ?? false,
  };
}

/** Address on several lines, as on an envelope. */
export function address(json: JSONObject | null): string {
  if (!json) return "";
  // Joined in two steps so that a missing part leaves no stray sign: "Springfield, IL 62701",
  // "Springfield 62701" without a state, "IL 62701" without a city.
  const town = joined([joined([json.city, json.state], ", "), json.zip], " ");
  return joined([json.attention, json.address, json.street2, town, json.country], "\n");
}

/** Address on one line, without the recipient's name. */
export function place(json: JSONObject | null): string {
  if (!json) return "";
  // The ZIP code is paired with the state here, so without a state it stands alone: "Springfield,
  // 62701".
  return joined([json.address, json.street2, json.city, joined([json.state, json.zip], " "), json.country], ", ");
}

/** False if only a state or a country is known, which isn't enough for a delivery. */
function isLocated(json: JSONObject | null): boolean {
  // One of street, city or ZIP code is enough. Without an address all three are empty, which gives
  // false.
  return [json?.address, json?.city, json?.zip].some(fieldText);
}

function peopleOf(json: JSONObject): readonly CustomerPerson[] {
  return (objectArray(json.contact_persons) ?? []).map(customerPerson);
}

/**
 * Tries the person whose ID the contact names, then the first one flagged as primary, then the
 * only person there is. With several people and no hint it returns undefined instead of guessing.
 */
function primaryPerson(json: JSONObject, people: readonly CustomerPerson[]): CustomerPerson | undefined {
  // Empty if Zoho names nobody. People without an ID are empty there too, hence the check for an
  // empty `id` below.
  const primaryID = fieldText(json.primary_contact_id);
  return (
    people.find(({ id }) => id !== "" && id === primaryID) ??
    people.find(({ isPrimary }) => isPrimary) ??
    (people.length === 1 ? people[0] : undefined)
  );
}

/**
 * Works for a contact and for a contact person, as both use the same two keys.
 */
function fullName(json: JSONObject): string {
  return joined([json.first_name, json.last_name], " ");
}

function joined(fields: readonly unknown[], separator: string): string {
  return joinPresent(fields.map(fieldText), separator);
}
