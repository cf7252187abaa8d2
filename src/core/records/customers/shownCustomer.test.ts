import { expect, test } from "vitest";
import { demoCustomers } from "../../customers/demoCustomers";
import { AddressFields } from "../addressFields";
import { editableCustomer } from "./editableCustomer";
import { customerWithEdit, editableFromDemo } from "./shownCustomer";

test.each(demoCustomers(1000).map(customer => [customer.name, customer] as const))(
  "%s of the demo is whole when they are edited",
  (_, customer) => {
    const editable = editableFromDemo(customer, "USD");
    expect(customerWithEdit(customer, editable, 1000)).toEqual({ ...customer, people: expect.anything() });
  },
);

test("each line of a demo's address has its field", () => {
  const [customer] = demoCustomers(1000);
  const town = { city: "Springfield", state: "IL", zip: "62701", country: "USA" };
  expect(customer && editableFromDemo(customer, "USD").fields).toMatchObject({
    billing: { ...AddressFields.empty, address: "120 Sample Street", street2: "Suite 4", ...town },
    shipping: { ...AddressFields.empty, attention: "Loading dock", address: "48 Demo Yard Road", ...town },
  });
});

test("what the answer to a save leaves out stays as the panel has it, with a contact who has no name", () => {
  const [known] = demoCustomers(1000);
  const saved = editableCustomer({ id: known?.id, name: "Alder", firstName: "", lastName: "", phone: "614 555 0199" });
  const shown = known && saved && customerWithEdit(known, saved, 1000);
  const contact = { contactName: "", phone: "614 555 0199" };
  expect(shown).toEqual({ ...known, name: "Alder", ...contact, people: expect.anything() });
  const primary = known?.people.filter(({ isPrimary }) => isPrimary) ?? [];
  expect(shown?.people).toHaveLength(known?.people.length ?? 0);
  expect(shown?.people).toContainEqual({ ...primary[0], name: "", phone: "614 555 0199" });
});
