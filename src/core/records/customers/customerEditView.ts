import type { EditorFrame } from "../editorView";
import type { CustomerFields } from "./customerFields";

/** The sheet of a customer. */
export interface CustomerEditState extends EditorFrame {
  readonly editor: "customer";
  /** Null until the customer has been read for the first time. Then they stay in sight, whatever is read again. */
  readonly customer: TypedCustomer | null;
}

export interface TypedCustomer {
  readonly fields: CustomerFields;
  /** Then the shipping address isn't shown. */
  readonly shippingSameAsBilling: boolean;
  /** Where a save won't reach Zoho CRM. */
  readonly crmCaption: string | null;
}

export interface CustomerEditIntents {
  /** "phone", "billing.city" */
  updateCustomerEdit(field: string, text: string): void;
  setCustomerShippingSame(isSame: boolean): void;
}
