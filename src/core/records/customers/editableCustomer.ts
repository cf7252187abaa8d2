import { objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import type { Unread } from "../unread";
import { CustomerFields } from "./customerFields";

/** A customer as Books has them. */
export interface EditableCustomer {
  readonly id: string;
  readonly fields: CustomerFields;
  /** Which of the fields the answer left out. */
  readonly unread: Unread;
  /** Empty without a primary contact. */
  readonly contactPersonID: string;
  /** When they last changed. It goes back with a save as it came, so that nobody's change is overwritten unseen. */
  readonly updatedAt: string | null;
  /** "USD", or empty. */
  readonly currency: string;
}

/** Null for an answer that names no customer. */
export function editableCustomer(json: unknown): EditableCustomer | null {
  const customer = objectValue(json);
  const id = fieldText(customer?.id);
  if (!customer || id === "") return null;
  return {
    id,
    fields: CustomerFields.parse(customer),
    unread: CustomerFields.unread(customer),
    contactPersonID: fieldText(customer.contactPersonId),
    updatedAt: fieldText(customer.updatedAt) || null,
    currency: fieldText(customer.currency).toUpperCase(),
  };
}
