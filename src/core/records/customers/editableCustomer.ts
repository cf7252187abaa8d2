import { objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import type { Unread } from "../unread";
import { CustomerFields } from "./customerFields";

export interface EditableCustomer {
  readonly id: string;
  readonly fields: CustomerFields;
  /** Names of fields that were missing in the response, such as "billing.city". */
  readonly unread: Unread;
  /** ID of the primary contact. Empty if the customer has none. */
  readonly contactPersonID: string;
  /** Time of the last change. Sent back when saving, to detect changes by colleagues. */
  readonly updatedAt: string | null;
  /** Currency code such as "USD". Empty if unknown. */
  readonly currency: string;
}

/** Reads a customer for editing from a response. Null if the customer has no ID. */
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
