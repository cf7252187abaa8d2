import type { Customer, CustomerPerson } from "../../customers/customer";
import { address, deliveryAddress } from "../../customers/customerReader";
import { withID } from "../../values/lists";
import { joinPresent, splitAtFirst } from "../../values/text";
import { AddressFields } from "../addressFields";
import type { EditableCustomer } from "./editableCustomer";

/** How all of the demo's addresses are written: "Loading dock", "48 Yard Road", "Suite 4", "Springfield, IL 62701", "USA". */
const WRITTEN =
  /^((?<attention>\D.*)\n)?(?<address>\d.*)\n((?<street2>.*)\n)?(?<city>.*), (?<state>\w+) (?<zip>\d+)\n(?<country>.*)$/;

/** The customer as a save left them, so that the panel shows that without a sync. */
export function customerWithEdit(customer: Customer, saved: EditableCustomer, fetchedAt: number): Customer {
  const { name, company, firstName, lastName, email, phone, mobile, billing, shipping } = saved.fields;
  const contactName = joinPresent([firstName, lastName], " ");
  const reached = { email, phone, ...(mobile !== null && { mobile }) };
  return {
    ...customer,
    ...{ name, company, contactName, ...reached, fetchedAt },
    billingAddress: address(billing),
    shippingAddress: address(shipping),
    deliveryAddress: deliveryAddress({ billing_address: billing, shipping_address: shipping }),
    people: peopleWith(customer.people, { id: saved.contactPersonID, name: contactName, ...reached }),
  };
}

/** Without a name there is no primary contact any more. */
function peopleWith(
  people: readonly CustomerPerson[],
  contact: Omit<CustomerPerson, "mobile" | "isPrimary"> & { readonly mobile?: string },
): readonly CustomerPerson[] {
  if (contact.name === "") return people.filter(({ isPrimary }) => !isPrimary);
  const known = withID(people, contact.id);
  const primary = { mobile: "", ...known, ...contact, isPrimary: true };
  return known ? people.map(person => (person === known ? primary : person)) : [...people, primary];
}

/** The demo has no service to read a customer from. */
export function editableFromDemo(customer: Customer, currency: string): EditableCustomer {
  const { id, name, company, contactName, email, phone, mobile, people } = customer;
  const [firstName, lastName] = splitAtFirst(contactName, " ");
  const written = (text: string) => AddressFields.parse(WRITTEN.exec(text)?.groups);
  return {
    ...{ id, currency, updatedAt: null },
    contactPersonID: people.find(({ isPrimary }) => isPrimary)?.id ?? "",
    fields: {
      ...{ name, company, firstName, lastName: lastName ?? "", email, phone, mobile },
      billing: written(customer.billingAddress),
      shipping: written(customer.shippingAddress),
    },
  };
}
