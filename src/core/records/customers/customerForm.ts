import { deepEqual, isOneOf } from "../../values/equal";
import { onceForEach } from "../../values/once";
import { ADDRESS_KEYS } from "../addressFields";
import { changedText } from "../typedText";
import { CUSTOMER_TEXTS, CustomerFields } from "./customerFields";
import { customerFieldProblems } from "./customerProblems";
import type { CustomerForEditing, SavedCustomer } from "./customerRequests";

/** A customer loaded for editing, or returned by a save. */
export interface CustomerView extends CustomerForEditing {
  /** Always null, because Books allows every customer to be edited. */
  readonly blocked: null;
  /** Result of the last save. Null before the first save, and in the demo. */
  readonly save: SavedCustomer | null;
}

/** A customer with the user's unsaved changes. */
export interface CustomerForm {
  readonly read: CustomerView;
  readonly fields: CustomerFields;
  /** If true, `fields.shipping` is ignored but kept, in case the user unchecks the box. */
  readonly shippingSameAsBilling: boolean;
}

/** Functions that create or change the form. If a change isn't allowed, they return the form itself. */
export const CustomerForm = {
  /**
   * Creates the form. Without a shipping address, "same as billing" is off, so that a new billing address isn't copied
   * there.
   */
  of(read: CustomerView): CustomerForm {
    const { fields } = read.customer;
    const { billing, shipping } = fields;
    const hasShipping = ADDRESS_KEYS.some(key => changedText(shipping[key], ""));
    const shippingSameAsBilling = hasShipping && !ADDRESS_KEYS.some(key => changedText(shipping[key], billing[key]));
    return { read, fields, shippingSameAsBilling };
  },

  /** Changes a text field. Ignores address fields, which have their own handler. */
  type(form: CustomerForm, field: string, text: string): CustomerForm {
    const { fields } = form;
    const isOwn = isOneOf(CUSTOMER_TEXTS, field) || (field === "mobile" && fields.mobile !== null);
    return isOwn ? { ...form, fields: { ...fields, [field]: text } } : form;
  },

  setShippingSame: (form: CustomerForm, shippingSameAsBilling: boolean): CustomerForm =>
    form.shippingSameAsBilling === shippingSameAsBilling ? form : { ...form, shippingSameAsBilling },
};

/** Validates the form. Returns the values to save, error messages, and whether anything changed. Cached per form. */
export const checkedCustomer = onceForEach(({ read, fields, shippingSameAsBilling }: CustomerForm) => {
  const before = read.customer.fields;
  const input = CustomerFields.over(before, shippingSameAsBilling ? { ...fields, shipping: fields.billing } : fields);
  return { input, problems: customerFieldProblems(input, before), hasChanges: !deepEqual(input, before) };
});
