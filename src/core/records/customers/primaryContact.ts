import type { MergeInput } from "../typedOver";
import type { CustomerFields } from "./customerFields";
import type { CustomerForm } from "./customerForm";

const FIELDS = ["firstName", "lastName", "email", "phone", "mobile"] as const;
type PersonFields = Pick<CustomerFields, (typeof FIELDS)[number]>;

/** Discards what the user typed for the primary contact if a colleague has made another person the primary contact. */
export function personOver(over: CustomerFields, { before, now }: MergeInput<CustomerForm>): CustomerFields {
  return hasOther(before, now) ? { ...over, ...personOf(now.fields) } : over;
}

/** Tells the user which texts were discarded because the primary contact changed. Empty if none. */
export function textsLeftOut({ typed, before, now }: MergeInput<CustomerForm>): string {
  const changed = FIELDS.filter(field => !["", before.fields[field]].includes(typed.fields[field]));
  if (!hasOther(before, now) || changed.length === 0) return "";
  const { firstName, lastName } = before.fields;
  const texts = changed.map(field => `“${typed.fields[field]}”`).join(", ");
  return `the primary contact (${texts} was typed for ${`${firstName} ${lastName}`.trim()}, and is left out)`;
}

function hasOther(before: CustomerForm, now: CustomerForm): boolean {
  const [was, is] = [before, now].map(({ read }) => read.customer.contactPersonID);
  return Boolean(was && is && was !== is);
}

function personOf({ firstName, lastName, email, phone, mobile }: CustomerFields): PersonFields {
  return { firstName, lastName, email, phone, mobile };
}
