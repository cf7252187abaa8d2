import type { Customer } from "../../customers/customer";
import { primaryEmail, UNNAMED_CUSTOMER } from "../../customers/customerReader";
import type { JSONObject } from "../../values/json";
import { fold, splitWhitespace, trim } from "../../values/text";
import { fieldText } from "../../zoho/fields";

/** Something that a customer has to have in Books too. Its key is a filter of Books' list of contacts. */
export interface CustomerIdentity {
  readonly key: "email" | "contact_name" | "company_name";
  readonly value: string;
}

/** The primary e-mail, or without one the name and the company. None for a customer who has neither. */
export function booksCustomerIdentities({ email, name, company }: Customer): readonly CustomerIdentity[] {
  if (email) return [{ key: "email", value: email }];
  if (name === UNNAMED_CUSTOMER) return [];
  const named = { key: "contact_name", value: name } as const;
  return company ? [named, { key: "company_name", value: company }] : [named];
}

/** `loose` is for a row of the list, which may lack a field: only one that it has can then speak against it. */
export function matchesBooksCustomer(
  contact: JSONObject,
  identities: readonly CustomerIdentity[],
  loose: boolean,
): boolean {
  const wanted = (key: CustomerIdentity["key"]) => identities.find(identity => identity.key === key)?.value ?? "";
  const agrees = (own: string, other: string) => own === other || (loose && own === "");
  if (wanted("email")) return agrees(normalizedEmail(primaryEmail(contact)), normalizedEmail(wanted("email")));
  // A namesake who has a company is not the customer who has none.
  const keys = ["contact_name", "company_name"] as const;
  return (
    identities.length > 0 &&
    keys.every(key => agrees(normalizedName(fieldText(contact[key])), normalizedName(wanted(key))))
  );
}

export function normalizedName(name: string): string {
  return splitWhitespace(fold(name, true)).join(" ");
}

export function normalizedContactField(value: unknown): string {
  return fieldText(value).toLowerCase();
}

function normalizedEmail(email: string): string {
  return trim(email).toLowerCase();
}
