import { sectionOf } from "../../../core/documents/documentReader";
import { ADDRESS_KEYS, AddressFields } from "../../../core/records/addressFields";
import { type JSONObject, objectArray } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import type { ZohoRecords } from "../zoho/zoho";
import { Contacts } from "../zoho/zohoCustomers";
import { PaidQuotes } from "./paidQuotes";

const PICKUP = "Pickup";
export const DELIVERY_METHODS = [PICKUP, "Own truck", "Scioto Freight"];

/** Customer in the service's format. Null if the quote has none. */
export function orderCustomer(zoho: ZohoRecords, { customer_id }: JSONObject): JSONObject | null {
  const contact = zoho.of(Contacts).find(fieldText(customer_id));
  const person = objectArray(contact?.contact_persons)?.find(({ is_primary_contact }) => is_primary_contact);
  return contact
    ? {
        name: contact.contact_name,
        email: fieldText(person?.email),
        phone: fieldText(person?.phone),
        billing: AddressFields.parse(contact.billing_address),
        shipping: AddressFields.parse(contact.shipping_address),
      }
    : null;
}

export function orderChecks(zoho: ZohoRecords, quote: JSONObject): readonly JSONObject[] {
  const quotes = zoho.of(PaidQuotes);
  const { choices, overrides } = quotes.review(quote);
  const deposit = quotes.deposit(quote);
  const customer = orderCustomer(zoho, quote) ?? {};
  const isPickup = choices.deliveryMethod === PICKUP;
  const contact = ["email", "phone"].find(key => !customer[key]);
  const custom = (objectArray(quote.line_items) ?? []).filter(line => !line.item_id && !sectionOf(line));
  const rows = [
    row("retainer", deposit ? "pass" : "error", "Retainer", {
      summary: deposit ? `${deposit.retainerinvoice_number} is paid.` : "The customer hasn't paid a retainer.",
      overridable: true,
    }),
    row("contact", contact ? "error" : "pass", "Customer's email and phone", {
      summary: contact ? `The customer has no ${contact}.` : `${customer.email}, ${customer.phone}`,
      fix: contact ?? "email",
    }),
    addressRow("billing", customer, "error"),
    addressRow("shipping", customer, isPickup ? "pass" : "error"),
    row("delivery", choices.deliveryMethod ? "pass" : "error", "Delivery method", {
      summary: choices.deliveryMethod || "Nobody has chosen how the customer gets the order.",
      fix: "deliveryMethod",
    }),
    row("shipment", choices.shipmentDate || isPickup ? "pass" : "error", "Shipment date", {
      summary: choices.shipmentDate || (isPickup ? "" : "The warehouse needs to know by when to pack."),
      fix: "shipmentDate",
    }),
    row("charge", choices.shippingCharge || isPickup ? "pass" : "warning", "Shipping charge", {
      summary: choices.shippingCharge || isPickup ? "" : "The order is delivered for nothing.",
      detail: ["Charge for the delivery, or take note that it is free."],
      fix: "shippingCharge",
    }),
    row("tax", "pass", "Sales tax", { fix: "tax", note: choices.taxId ? "info" : undefined }),
    row("lines", "pass", "Lines", {
      summary: custom.length > 0 ? "The order has lines that aren't items in Zoho Books." : "",
      detail: custom.map(({ name }) => name),
      note: custom.length > 0 ? "strong" : undefined,
    }),
  ];
  return rows.map(check => ({ ...check, override: overrides[String(check.id)] }));
}

function addressRow(fix: "billing" | "shipping", customer: JSONObject, missing: string): JSONObject {
  const address = AddressFields.parse(customer[fix]);
  const line = ADDRESS_KEYS.map(key => address[key])
    .filter(part => part !== "")
    .join(", ");
  const title = fix === "billing" ? "Billing address" : "Shipping address";
  return row(fix, line ? "pass" : missing, title, { summary: line || `The customer has no ${fix} address.`, fix });
}

function row(id: string, level: string, title: string, rest: JSONObject): JSONObject {
  return { id, level, title, summary: "", detail: [], ...rest };
}
