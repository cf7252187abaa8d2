import { deepEqual } from "../values/equal";
import { isObject, type JSONObject } from "../values/json";
import type { Retyped } from "./typedOver";

/** What the parts of the forms are called. A part without a name is told by those in it. */
const NAMES = new Map(
  Object.entries({
    applied: "the invoices",
    billing: "the billing address",
    carrier: "the carrier",
    charges: "the charges",
    company: "the company",
    date: "the date",
    description: "the description",
    dueDate: "the date",
    email: "the email address",
    firstName: "the first name",
    lastName: "the last name",
    lines: "the lines",
    mobile: "the mobile number",
    mode: "the payment mode",
    name: "the name",
    notes: "the notes",
    number: "the number",
    phone: "the phone number",
    purchaseRate: "the purchase rate",
    quantity: "the quantities",
    rate: "the rate",
    reason: "the reason",
    receipt: "the receipts",
    reference: "the reference",
    salespersonID: "the salesperson",
    shipmentDate: "the shipment date",
    shipmentNotes: "the shipment notes",
    shipping: "the shipping address",
    sku: "the SKU",
    terms: "the terms",
    trackingNumber: "the tracking number",
  }),
);
const LONGEST_QUOTED = 60;

/**
 * What has changed of a record while somebody typed, but for what they changed in the same way: "the notes, the reference
 * (now “Attic”)". `seen` is the form that they have now. Where that hides what the record has, it is told. Empty for nothing.
 */
export function newsOfRecord<Form extends { readonly read: unknown }>(forms: Retyped<Form>, seen: Form): string {
  const [typed, before, now, over] = [forms.typed, forms.before, forms.now, seen].map(({ read: _, ...parts }) => parts);
  return [...new Set(newsOf({ typed, before, now }, over, null))].join(", ");
}

function newsOf({ typed, before, now }: Retyped<unknown>, seen: unknown, name: string | null): readonly string[] {
  const parts = [typed, before, now, seen].map(partsOf);
  const [mine, was, is, over] = parts;
  if (mine && was && is && over) {
    return [...new Set([...Object.keys(was), ...Object.keys(is)])].flatMap(key => {
      const part = { typed: mine[key], before: was[key], now: is[key] };
      if (name) return newsOf(part, over[key], name).map(() => name);
      return newsOf(part, over[key], NAMES.get(key.replace(/\..*/, "")) ?? null);
    });
  }
  const isMine = !deepEqual(now, null) && deepEqual(seen, now) && !deepEqual(typed, before);
  if (!name || deepEqual(before, now) || isMine) return [];
  const isHidden = typeof now === "string" && now !== seen && now.length <= LONGEST_QUOTED;
  return [isHidden ? `${name} (now ${now === "" ? "empty" : `“${now}”`})` : name];
}

function partsOf(value: unknown): JSONObject | null {
  if (value instanceof Map) return Object.fromEntries(value);
  return isObject(value) ? value : null;
}
