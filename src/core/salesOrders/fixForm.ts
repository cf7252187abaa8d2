import type { AddressFields } from "../records/addressFields";
import { deepEqual, isOneOf } from "../values/equal";
import { Format } from "../values/format";
import { trim } from "../values/text";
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
  /** As they came into the form. */
  readonly loaded: Addresses | null;
}

const MAY_BE_EMPTY: readonly SalesOrderFix[] = ["shippingCharge", "tax"];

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
    const addresses = customer && { billing: customer.billing, shipping: customer.shipping };
    return { read, texts, addresses, loaded: addresses };
  },

  /** For newer checks. What was typed stays only while the customer and the choices are as they were. */
  renewed(form: FixForm, read: SalesOrderView): FixForm {
    const isSame = deepEqual(subjects(form.read), subjects(read));
    return isSame ? { ...form, read } : FixForm.of(read);
  },

  /** One of the fixes was saved. The others stay as they are typed. */
  saved(form: FixForm, fix: SalesOrderFix, read: SalesOrderView): FixForm {
    const { texts, addresses } = FixForm.of(read);
    if (isOneOf(TYPED, fix)) return { ...form, read, texts: { ...form.texts, [fix]: texts[fix] } };
    const withSaved = (before: Addresses | null) => before && addresses && { ...before, [fix]: addresses[fix] };
    return { ...form, read, addresses: withSaved(form.addresses), loaded: withSaved(form.loaded) };
  },

  /** Addresses are typed elsewhere. */
  type: (form: FixForm, fix: string, text: string): FixForm =>
    isOneOf(TYPED, fix) ? { ...form, texts: { ...form.texts, [fix]: text } } : form,

  typeAddresses: (form: FixForm, change: (typed: Addresses, loaded: Addresses) => Addresses): FixForm =>
    form.addresses && form.loaded ? { ...form, addresses: change(form.addresses, form.loaded) } : form,

  /** Has the order shipped to where Books has the customer's billing address. */
  shipToBilling(form: FixForm): FixForm {
    const withBilling = (before: Addresses | null) =>
      before && { ...before, shipping: form.read.customer?.billing ?? before.shipping };
    return { ...form, addresses: withBilling(form.addresses), loaded: withBilling(form.loaded) };
  },

  /** There is something to save. */
  isFilled: ({ texts, addresses }: FixForm, fix: SalesOrderFix): boolean =>
    isOneOf(TYPED, fix) ? MAY_BE_EMPTY.includes(fix) || trim(texts[fix]) !== "" : addresses !== null,
};

function subjects({ organizationID, estimateID, customer, choices, quote }: SalesOrderView): unknown {
  return { organizationID, estimateID, customer, choices, shipping: quote?.shipping };
}
