import type { Customer } from "../../customers/customer";
import { primaryEmail, UNNAMED_CUSTOMER } from "../../customers/customerReader";
import type { JSONObject } from "../../values/json";
import { fold, splitWhitespace, trim } from "../../values/text";
import { fieldText } from "../../zoho/fields";

/** Value that must match for a customer to be recognized in Books. The key is also a filter of the contacts request. */
export interface CustomerIdentity {
  readonly key: "email" | "contact_name" | "company_name";
  readonly value: string;
}

/** Primary e-mail, or else name and company. Empty if the customer has neither an e-mail address nor a name. */
export function booksCustomerIdentities({ email, name, company }: Customer): readonly CustomerIdentity[] {
  if (email) return [{ key: "email", value: email }];
  if (name === UNNAMED_CUSTOMER) return [];
  const named = { key: "contact_name", value: name } as const;
  return company ? [named, { key: "company_name", value: company }] : [named];
}

/**
 * True if a contact from Books has these values. With `loose`, a missing field counts as a match, because lists of
 * contacts may leave it out.
 */
export function matchesBooksCustomer(
  contact: JSONObject,
  identities: readonly CustomerIdentity[],
  loose: boolean,
): boolean {
  const wanted = (key: CustomerIdentity["key"]) => identities.find(identity => identity.key === key)?.value ?? "";
  const agrees = (own: string, other: string) => own === other || (loose && own === "");
  if (wanted("email")) return agrees(normalizedEmail(primaryEmail(contact)), normalizedEmail(wanted("email")));
  // Both fields must match: a customer without a company is not a namesake who has a company.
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
