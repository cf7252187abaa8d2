import { type JSONObject, JSONValue, objectValue } from "../../values/json";
import { trim } from "../../values/text";
import { ADDRESS_KEYS, AddressFields } from "../addressFields";
import { typedText } from "../typedText";
import { type Unread, unreadTexts, withoutUnread } from "../unread";

export const CUSTOMER_TEXTS = ["name", "company", "firstName", "lastName", "email", "phone"] as const;
type CustomerText = (typeof CUSTOMER_TEXTS)[number];

/** Names of the address fields, such as "billing.city". */
export const [BILLING_TEXTS, SHIPPING_TEXTS] = [addressTexts("billing"), addressTexts("shipping")];

/** Editable fields of a customer. Personal name, email and phone numbers belong to the primary contact. */
export type CustomerFields = { readonly [Text in CustomerText]: string } & {
  /** Null if the service doesn't return mobile numbers. Zoho's number then stays unchanged. */
  readonly mobile: string | null;
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
};

export const CustomerFields = {
  /**
   * Reads the fields from a response. Keeps spaces around texts, so that unchanged fields are sent back exactly as
   * received.
   */
  parse: (json: JSONObject): CustomerFields => ({
    ...textsOf(CUSTOMER_TEXTS, key => JSONValue.string(json[key]) ?? ""),
    mobile: typeof json.mobile === "string" ? json.mobile : null,
    billing: addressOf(json.billing),
    shipping: addressOf(json.shipping),
  }),

  unread: (json: JSONObject): Unread => unreadTexts(json, [...CUSTOMER_TEXTS, ...BILLING_TEXTS, ...SHIPPING_TEXTS]),

  trimmed: (fields: CustomerFields): CustomerFields => ({
    ...textsOf(CUSTOMER_TEXTS, key => trim(fields[key])),
    mobile: fields.mobile === null ? null : trim(fields.mobile),
    billing: AddressFields.trimmed(fields.billing),
    shipping: AddressFields.trimmed(fields.shipping),
  }),

  /** Returns the typed fields for saving. Ignores changes that only add or remove spaces around a text. */
  over: (read: CustomerFields, typed: CustomerFields): CustomerFields => ({
    ...textsOf(CUSTOMER_TEXTS, key => typedText(typed[key], read[key])),
    mobile: typed.mobile === null ? null : typedText(typed.mobile, read.mobile ?? ""),
    billing: textsOf(ADDRESS_KEYS, key => typedText(typed.billing[key], read.billing[key])),
    shipping: textsOf(ADDRESS_KEYS, key => typedText(typed.shipping[key], read.shipping[key])),
  }),

  /** Data that a save sends. Leaves out empty fields that the service never returned, so that Zoho keeps their values. */
  json: (fields: CustomerFields, unread: Unread): JSONObject =>
    withoutUnread({ ...fields, mobile: fields.mobile ?? undefined }, unread),
};

function addressTexts(part: "billing" | "shipping"): readonly string[] {
  return ADDRESS_KEYS.map(key => `${part}.${key}`);
}

function addressOf(json: unknown): AddressFields {
  const members = objectValue(json);
  return textsOf(ADDRESS_KEYS, key => JSONValue.string(members?.[key]) ?? "");
}

function textsOf<Key extends string>(
  keys: readonly Key[],
  text: (key: Key) => string,
): { readonly [Text in Key]: string } {
  return Object.fromEntries(keys.map(key => [key, text(key)])) as { [Text in Key]: string };
}
