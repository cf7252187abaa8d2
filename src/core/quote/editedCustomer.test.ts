import { expect, test } from "vitest";
import { customerRecord } from "../../testing/records/customers";
import { DEMO_BOOKS_CUSTOMERS } from "./books/demoChoices";
import { withEditedCustomer } from "./editedCustomer";
import { EMPTY_QUOTE, type QuoteUndoState } from "./quoteUndoState";

const [CUSTOMER = null] = DEMO_BOOKS_CUSTOMERS;
const QUOTE: QuoteUndoState = {
  ...EMPTY_QUOTE,
  draft: { ...EMPTY_QUOTE.draft, customer: CUSTOMER },
  sourceCustomerID: "11",
  sourceCustomerPhone: "614",
  sourceCustomerAddress: "1 Main St",
  shippingDestination: "1 Main St",
};
const EDITED = customerRecord({ id: "11", name: "Ann Jones", mobile: "380", deliveryAddress: "7 Mill Road" });

test("a quote follows its customer, and keeps their tax", () => {
  const { draft, ...quote } = withEditedCustomer(QUOTE, EDITED);
  expect(draft.customer).toEqual({ ...CUSTOMER, name: "Ann Jones", company: "" });
  expect(quote).toMatchObject({ sourceCustomerPhone: "380", shippingDestination: "7 Mill Road" });
});

test.each([
  { what: "another address was typed", quote: { shippingDestination: "Dock 4" }, destination: "Dock 4" },
  { what: "none was asked for", quote: { sourceCustomerAddress: "", shippingDestination: "" }, destination: "" },
])("things still go where they went when $what", ({ quote, destination }) => {
  expect(withEditedCustomer({ ...QUOTE, ...quote }, EDITED).shippingDestination).toBe(destination);
});

test("anybody else's quote stays as it is, and so does one that is in Books", () => {
  const others = { ...QUOTE, sourceCustomerID: "12" };
  expect(withEditedCustomer(others, EDITED)).toBe(others);
  const created = {
    ...QUOTE,
    createdEstimate: { id: "501", number: "QT-501", status: "draft", crmDealID: null } as const,
  };
  expect(withEditedCustomer(created, EDITED)).toBe(created);
  expect(withEditedCustomer(EMPTY_QUOTE, EDITED)).toBe(EMPTY_QUOTE);
});
