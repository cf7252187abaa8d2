import { objectValue } from "../values/json";
import { trim } from "../values/text";
import { fieldText } from "../zoho/fields";

/** In the order of an envelope. `address` is the street. */
export const ADDRESS_KEYS = ["attention", "address", "street2", "city", "state", "zip", "country"] as const;

export type AddressKey = (typeof ADDRESS_KEYS)[number];
/** An address as it is edited, line by line. */
export type AddressFields = { readonly [Key in AddressKey]: string };

export const AddressFields = {
  empty: fieldsOf(() => ""),

  /** Empty for an answer without an address. */
  parse(json: unknown): AddressFields {
    const members = objectValue(json);
    return fieldsOf(key => fieldText(members?.[key]));
  },

  trimmed: (address: AddressFields): AddressFields => fieldsOf(key => trim(address[key])),
};

function fieldsOf(text: (key: AddressKey) => string): AddressFields {
  return Object.fromEntries(ADDRESS_KEYS.map(key => [key, text(key)])) as AddressFields;
}
