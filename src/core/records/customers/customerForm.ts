import { deepEqual, isOneOf } from "../../values/equal";
import { onceForEach } from "../../values/once";
import { ADDRESS_KEYS } from "../addressFields";
import { changedText } from "../typedText";
import { CUSTOMER_TEXTS, CustomerFields } from "./customerFields";
import { customerFieldProblems } from "./customerProblems";
import type { CustomerForEditing, SavedCustomer } from "./customerRequests";

/** A customer as they were read, or as a save left them. */
export interface CustomerView extends CustomerForEditing {
  /** Books lets every customer change. */
  readonly blocked: null;
  /** What the last save did. Null before one, and in the demo. */
  readonly save: SavedCustomer | null;
}

/** A customer as they are typed. */
export interface CustomerForm {
  readonly read: CustomerView;
  readonly fields: CustomerFields;
  /** The shipping address that was typed is kept, in case the person thinks better of it. */
  readonly shippingSameAsBilling: boolean;
}

/** A change that can't be made gives the same form. */
export const CustomerForm = {
  /** Two empty addresses don't count as the same: a new billing address would become the shipping address unasked. */
  of(read: CustomerView): CustomerForm {
    const { fields } = read.customer;
    const { billing, shipping } = fields;
    const hasShipping = ADDRESS_KEYS.some(key => changedText(shipping[key], ""));
    const shippingSameAsBilling = hasShipping && !ADDRESS_KEYS.some(key => changedText(shipping[key], billing[key]));
    return { read, fields, shippingSameAsBilling };
  },

  /** Addresses are typed elsewhere. */
  type(form: CustomerForm, field: string, text: string): CustomerForm {
    const { fields } = form;
    const isOwn = isOneOf(CUSTOMER_TEXTS, field) || (field === "mobile" && fields.mobile !== null);
    return isOwn ? { ...form, fields: { ...fields, [field]: text } } : form;
  },

  setShippingSame: (form: CustomerForm, shippingSameAsBilling: boolean): CustomerForm =>
    form.shippingSameAsBilling === shippingSameAsBilling ? form : { ...form, shippingSameAsBilling },
};

/** What a form comes to. */
export const checkedCustomer = onceForEach(({ read, fields, shippingSameAsBilling }: CustomerForm) => {
  const before = read.customer.fields;
  const input = CustomerFields.over(before, shippingSameAsBilling ? { ...fields, shipping: fields.billing } : fields);
  return { input, problems: customerFieldProblems(input, before), hasChanges: !deepEqual(input, before) };
});
