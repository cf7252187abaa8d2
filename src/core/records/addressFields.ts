import { objectValue } from "../values/json";
import { trim } from "../values/text";
import { fieldText } from "../zoho/fields";

/** Address lines in the order of an envelope. `address` is the street. */
export const ADDRESS_KEYS = ["attention", "address", "street2", "city", "state", "zip", "country"] as const;

export type AddressKey = (typeof ADDRESS_KEYS)[number];
export type AddressFields = { readonly [Key in AddressKey]: string };

export const AddressFields = {
  empty: fieldsOf(() => ""),

  /** Reads an address from a response. All fields are empty if there is none. */
  parse(json: unknown): AddressFields {
    const members = objectValue(json);
    return fieldsOf(key => fieldText(members?.[key]));
  },

  trimmed: (address: AddressFields): AddressFields => fieldsOf(key => trim(address[key])),
};

function fieldsOf(text: (key: AddressKey) => string): AddressFields {
  return Object.fromEntries(ADDRESS_KEYS.map(key => [key, text(key)])) as AddressFields;
}
