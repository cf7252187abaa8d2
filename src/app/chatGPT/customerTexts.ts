import { type Customer, customerIsActive } from "../../core/customers/customer";
import type { AppModel } from "../appModel";
import { labelled, type RecordTexts, textLines } from "./recordTexts";

export function customerTexts({ quote }: AppModel): RecordTexts<Customer> {
  return {
    row: customer => {
      const { name, email, phone, mobile } = customer;
      return { title: name, subtitle: otherCompany(customer), info: email || phone || mobile };
    },
    detailTitle: ({ name }) => name,
    detail: customer => [
      ...labelled("Company", otherCompany(customer)),
      ...labelled("Contact", customer.contactName),
      ...labelled("Email", customer.email),
      ...labelled("Phone", customer.phone),
      ...labelled("Mobile", customer.mobile),
      `Billing address: ${address(customer, "billingAddress")}`,
      `Shipping address: ${address(customer, "shippingAddress")}`,
      ...(customerIsActive(customer) ? [] : ["Inactive in Zoho"]),
      ...(customer.id === quote.state.sourceCustomerID ? ["The quote's customer"] : []),
    ],
  };
}

function otherCompany({ name, company }: Customer): string {
  return company === name ? "" : company;
}

function address(customer: Customer, which: "billingAddress" | "shippingAddress"): string {
  const missing = customer.isDetail ? "not provided" : "not loaded yet";
  return textLines(customer[which]).join(", ") || missing;
}
