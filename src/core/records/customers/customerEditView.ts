import type { EditorFrame } from "../editorView";
import type { CustomerFields } from "./customerFields";

export interface CustomerEditState extends EditorFrame {
  readonly editor: "customer";
  /** Null until the customer is loaded. Stays visible while the customer is loaded again. */
  readonly customer: TypedCustomer | null;
}

export interface TypedCustomer {
  readonly fields: CustomerFields;
  /** True hides the fields of the shipping address. */
  readonly shippingSameAsBilling: boolean;
  /** Note about Zoho CRM, such as that the customer has no account there. */
  readonly crmCaption: string | null;
}

export interface CustomerEditIntents {
  /** `field` is a name such as "phone" or "billing.city". */
  updateCustomerEdit(field: string, text: string): void;
  setCustomerShippingSame(isSame: boolean): void;
}
