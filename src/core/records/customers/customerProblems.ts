import { characterCount } from "../../values/text";
import { ADDRESS_KEYS, type AddressFields, type AddressKey } from "../addressFields";
import { CUSTOMER_TEXTS, CustomerFields } from "./customerFields";

interface Limit {
  readonly label: string;
  /** In characters as people count them. */
  readonly longest: number;
}

const TEXT_LIMITS: { readonly [Text in (typeof CUSTOMER_TEXTS)[number]]: Limit } = {
  name: { label: "Display name", longest: 200 },
  company: { label: "Company", longest: 200 },
  firstName: { label: "First name", longest: 100 },
  lastName: { label: "Last name", longest: 100 },
  email: { label: "Email", longest: 100 },
  phone: { label: "Phone", longest: 50 },
};
const MOBILE_LIMIT: Limit = { label: "Mobile", longest: 50 };
const ADDRESS_LIMITS: { readonly [Key in AddressKey]: Limit } = {
  attention: { label: "attention", longest: 100 },
  address: { label: "street", longest: 500 },
  street2: { label: "street line 2", longest: 255 },
  city: { label: "city", longest: 100 },
  state: { label: "state", longest: 100 },
  zip: { label: "zip code", longest: 50 },
  country: { label: "country", longest: 100 },
};
const CONTROLS = /[\p{Cc}\u2028\u2029]/u;

/** All that keeps a customer from being saved, what to mend first at the front. */
export function customerFieldProblems(typed: CustomerFields): readonly string[] {
  const fields = CustomerFields.trimmed(typed);
  const { name, mobile, billing, shipping } = fields;
  return [
    ...(name === "" ? ["Enter a display name."] : []),
    ...CUSTOMER_TEXTS.flatMap(key => textProblems(fields[key], TEXT_LIMITS[key])),
    ...textProblems(mobile ?? "", MOBILE_LIMIT),
    ...addressProblems("Billing", billing),
    ...addressProblems("Shipping", shipping),
    ...contactProblems(fields),
  ];
}

function textProblems(text: string, { label, longest }: Limit): readonly string[] {
  const problems = [];
  if (text.length > longest && characterCount(text) > longest) {
    problems.push(`${label} can be at most ${longest} characters.`);
  }
  if (CONTROLS.test(text)) problems.push(`${label} can't have line breaks or control characters.`);
  return problems;
}

function addressProblems(heading: string, address: AddressFields): readonly string[] {
  return ADDRESS_KEYS.flatMap(key => {
    const { label, longest } = ADDRESS_LIMITS[key];
    return textProblems(address[key], { label: `${heading} ${label}`, longest });
  });
}

/** Books keeps no contact without a first name. */
function* contactProblems({ firstName, lastName, email, phone, mobile }: CustomerFields): Generator<string> {
  if (email !== "" && !isEmailAddress(email)) yield "Enter a valid email address, or leave it empty.";
  if (firstName !== "" || lastName + email + phone + (mobile ?? "") === "") return;
  const others = mobile === null ? "last name, email and phone" : "last name, email, phone and mobile";
  yield `Enter the contact's first name, or clear their ${others}.`;
}

function isEmailAddress(text: string): boolean {
  return /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(text);
}
