import type { AddressFields } from "../records/addressFields";
import { deepEqual, isOneOf } from "../values/equal";
import { Format } from "../values/format";
import type { SalesOrderFix } from "./salesOrderCheck";
import type { SalesOrderView } from "./salesOrderView";

const TYPED = ["email", "phone", "deliveryMethod", "shipmentDate", "shippingCharge", "tax"] as const;

interface Addresses {
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
}

/** All that can be fixed about a quote's sales order, as it is typed. Each fix is saved by itself. */
export interface FixForm {
  /** The checks as they were read. */
  readonly read: SalesOrderView;
  readonly texts: { readonly [Fix in (typeof TYPED)[number]]: string };
  /** Null while the customer isn't known. */
  readonly addresses: Addresses | null;
}

/** What a form comes to is in `checkedFix`. */
export const FixForm = {
  of(read: SalesOrderView): FixForm {
    const { customer, quote, choices } = read;
    const { deliveryMethod, shipmentDate, taxID } = choices;
    const charge = choices.shippingCharge ?? quote?.shipping;
    const texts = {
      ...{ email: customer?.email ?? "", phone: customer?.phone ?? "", deliveryMethod, shipmentDate },
      ...{ shippingCharge: charge ? Format.amountText(charge) : "", tax: taxID ?? "" },
    };
    return { read, texts, addresses: customer && { billing: customer.billing, shipping: customer.shipping } };
  },

  /** For newer checks. What was typed stays only while the customer and the choices are as they were. */
  renewed(form: FixForm, read: SalesOrderView): FixForm {
    const isSame = deepEqual(subjects(form.read), subjects(read));
    return isSame ? { ...form, read } : FixForm.of(read);
  },

  /** Addresses are typed elsewhere. */
  type: (form: FixForm, fix: SalesOrderFix, text: string): FixForm =>
    isOneOf(TYPED, fix) ? { ...form, texts: { ...form.texts, [fix]: text } } : form,

  typeAddresses: (form: FixForm, change: (typed: Addresses, read: Addresses) => Addresses): FixForm => {
    const { customer } = form.read;
    return form.addresses && customer ? { ...form, addresses: change(form.addresses, customer) } : form;
  },

  /** Has the order shipped to where Books has the customer's billing address. */
  shipToBilling: (form: FixForm): FixForm =>
    FixForm.typeAddresses(form, (typed, { billing }) => ({ ...typed, shipping: billing })),
};

function subjects({ organizationID, estimateID, customer, choices, quote }: SalesOrderView): unknown {
  return { organizationID, estimateID, customer, choices, shipping: quote?.shipping };
}
