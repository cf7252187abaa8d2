import { deepEqual } from "../../values/equal";
import type { JSONObject } from "../../values/json";
import { trim } from "../../values/text";
import { fieldText } from "../../zoho/fields";
import { AddressFields } from "../addressFields";

/** In the order of the sheet. */
export const CUSTOMER_TEXTS = ["name", "company", "firstName", "lastName", "email", "phone"] as const;
type CustomerText = (typeof CUSTOMER_TEXTS)[number];

/** What can be changed of a customer. From the first name to the mobile it is their primary contact's. */
export type CustomerFields = { readonly [Text in CustomerText]: string } & {
  /** Null from a service that doesn't give it. Then none is sent, and Zoho keeps the one it has. */
  readonly mobile: string | null;
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
};

export const CustomerFields = {
  parse: (json: JSONObject): CustomerFields => ({
    ...textsOf(key => fieldText(json[key])),
    mobile: typeof json.mobile === "string" ? trim(json.mobile) : null,
    billing: AddressFields.parse(json.billing),
    shipping: AddressFields.parse(json.shipping),
  }),

  trimmed: (fields: CustomerFields): CustomerFields => ({
    ...textsOf(key => trim(fields[key])),
    mobile: fields.mobile === null ? null : trim(fields.mobile),
    billing: AddressFields.trimmed(fields.billing),
    shipping: AddressFields.trimmed(fields.shipping),
  }),

  /** What a save sends. */
  json(fields: CustomerFields): JSONObject {
    const trimmed = CustomerFields.trimmed(fields);
    return { ...trimmed, mobile: trimmed.mobile ?? undefined };
  },

  /** Whether both would save the same. */
  same: (left: CustomerFields, right: CustomerFields): boolean =>
    deepEqual(CustomerFields.trimmed(left), CustomerFields.trimmed(right)),
};

function textsOf(text: (key: CustomerText) => string): { readonly [Text in CustomerText]: string } {
  return Object.fromEntries(CUSTOMER_TEXTS.map(key => [key, text(key)])) as { [Text in CustomerText]: string };
}
