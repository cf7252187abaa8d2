import type { Customer, CustomerPerson } from "../../customers/customer";
import { address, deliveryAddress } from "../../customers/customerReader";
import { withID } from "../../values/lists";
import { joinPresent, splitAtFirst } from "../../values/text";
import { AddressFields } from "../addressFields";
import { BILLING_TEXTS, CustomerFields, SHIPPING_TEXTS } from "./customerFields";
import type { EditableCustomer } from "./editableCustomer";

/** Splits a demo address into fields: "Loading dock", "48 Yard Road", "Suite 4", "Springfield, IL 62701", "USA". */
const WRITTEN =
  /^((?<attention>\D.*)\n)?(?<address>\d.*)\n((?<street2>.*)\n)?(?<city>.*), (?<state>\w+) (?<zip>\d+)\n(?<country>.*)$/;

/** Returns the displayed customer with newly loaded or saved data. Fields missing in the response keep their old values. */
export function customerWithEdit(customer: Customer, saved: EditableCustomer, fetchedAt: number): Customer {
  const fields = CustomerFields.trimmed(saved.fields);
  const { firstName, lastName, mobile, billing, shipping } = fields;
  const known = <Value>(names: readonly string[], now: Value, before: Value) =>
    names.every(name => saved.unread.includes(name)) ? before : now;
  const text = (key: "name" | "company" | "email" | "phone") => known([key], fields[key], customer[key]);
  const contactName = known(["firstName", "lastName"], joinPresent([firstName, lastName], " "), customer.contactName);
  const reached = { email: text("email"), phone: text("phone"), ...(mobile !== null && { mobile }) };
  const delivery = deliveryAddress({ billing_address: billing, shipping_address: shipping });
  return {
    ...customer,
    name: text("name"),
    company: text("company"),
    contactName,
    ...reached,
    fetchedAt,
    billingAddress: known(BILLING_TEXTS, address(billing), customer.billingAddress),
    shippingAddress: known(SHIPPING_TEXTS, address(shipping), customer.shippingAddress),
    deliveryAddress: known(
      SHIPPING_TEXTS,
      delivery ?? known(BILLING_TEXTS, null, customer.deliveryAddress),
      customer.deliveryAddress,
    ),
    people: peopleWith(customer.people, { id: saved.contactPersonID, name: contactName, ...reached }),
  };
}

/**
 * Returns the customer's contacts with an updated primary contact. If `contact` is empty, the primary contact is
 * removed.
 */
function peopleWith(
  people: readonly CustomerPerson[],
  contact: Omit<CustomerPerson, "mobile" | "isPrimary"> & { readonly mobile?: string },
): readonly CustomerPerson[] {
  const { id, name, email, phone, mobile = "" } = contact;
  if (name + email + phone + mobile === "") return people.filter(({ isPrimary }) => !isPrimary);
  const before = withID(people, id) ?? people.find(({ isPrimary }) => isPrimary);
  const primary = { mobile: "", ...before, ...contact, id: id || (before?.id ?? ""), isPrimary: true };
  return before ? people.map(person => (person === before ? primary : person)) : [...people, primary];
}

/** Converts a demo customer for editing, because the demo has no service to load from. */
export function editableFromDemo(customer: Customer, currency: string): EditableCustomer {
  const { id, name, company, contactName, email, phone, mobile, people } = customer;
  const [firstName, lastName] = splitAtFirst(contactName, " ");
  const written = (text: string) => AddressFields.parse(WRITTEN.exec(text)?.groups);
  return {
    id,
    currency,
    updatedAt: null,
    unread: [],
    contactPersonID: people.find(({ isPrimary }) => isPrimary)?.id ?? "",
    fields: {
      name,
      company,
      firstName,
      lastName: lastName ?? "",
      email,
      phone,
      mobile,
      billing: written(customer.billingAddress),
      shipping: written(customer.shippingAddress),
    },
  };
}
