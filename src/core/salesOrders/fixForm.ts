import type { AddressFields } from "../records/addressFields";
import type { Decimal } from "../values/decimal";
import { deepEqual, isOneOf } from "../values/equal";
import { Format } from "../values/format";
import { trim } from "../values/text";
import { isSubmitted } from "./reviewRules";
import { FIXES, type SalesOrderFix } from "./salesOrderCheck";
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

/** A fix on its way to the service, and the form as it was then. */
export interface SentFix {
  readonly fix: SalesOrderFix;
  readonly typed: FixForm;
}

const MAY_BE_EMPTY: readonly SalesOrderFix[] = ["shippingCharge", "tax"];

/** What a form comes to is in `checkedFix`. */
export const FixForm = {
  of(read: SalesOrderView): FixForm {
    const { customer, choices } = read;
    const { deliveryMethod, shipmentDate, taxID } = choices;
    const texts = {
      ...{ email: customer?.email ?? "", phone: customer?.phone ?? "", deliveryMethod, shipmentDate },
      ...{ shippingCharge: chargeText(read, deliveryMethod), tax: taxID ?? "" },
    };
    const addresses = customer && { billing: customer.billing, shipping: customer.shipping };
    return { read, texts, addresses, loaded: addresses };
  },

  /**
   * For newer checks. Where others have changed something meanwhile, it begins anew: nobody writes over that unseen. What was
   * typed since a fix of one's own stays. Of what has been submitted nothing can be changed any more.
   */
  renewed(form: FixForm, read: SalesOrderView, saved: readonly SentFix[] = []): FixForm {
    if (isSubmitted(read)) return FixForm.of(read);
    const [before, now] = [FixForm.of(form.read), FixForm.of(read)];
    const changed = FIXES.filter(fix => {
      const own = saved.find(sent => sent.fix === fix);
      return own ? FixForm.isSame(form, own.typed, fix) : !FixForm.isSame(before, now, fix);
    });
    const next = changed.reduce((before, fix) => withValue(before, fix, now), { ...form, read });
    return FixForm.hasItsCharge(form) ? withItsCharge(next) : next;
  },

  /** Addresses are typed elsewhere. */
  type(form: FixForm, fix: string, text: string): FixForm {
    if (!isOneOf(TYPED, fix)) return form;
    const next = { ...form, texts: { ...form.texts, [fix]: text } };
    return fix === "deliveryMethod" && FixForm.hasItsCharge(form) ? withItsCharge(next) : next;
  },

  /** Nobody has typed another shipping charge for the delivery that is chosen. */
  hasItsCharge: ({ read, texts }: FixForm): boolean => texts.shippingCharge === chargeText(read, texts.deliveryMethod),

  typeAddresses: (form: FixForm, change: (typed: Addresses, loaded: Addresses) => Addresses): FixForm =>
    form.addresses && form.loaded ? { ...form, addresses: change(form.addresses, form.loaded) } : form,

  /** Has the order shipped to where Books has the customer's billing address. */
  shipToBilling(form: FixForm): FixForm {
    const withBilling = (before: Addresses | null) =>
      before && { ...before, shipping: form.read.customer?.billing ?? before.shipping };
    return { ...form, addresses: withBilling(form.addresses), loaded: withBilling(form.loaded) };
  },

  /** Where somebody has typed or chosen something that isn't saved. */
  unused(form: FixForm): readonly SalesOrderFix[] {
    const read = FixForm.of(form.read);
    const isUsed = (fix: SalesOrderFix) =>
      fix === "shippingCharge" ? FixForm.hasItsCharge(form) : FixForm.isSame(form, read, fix);
    return FIXES.filter(fix => FixForm.isFilled(form, fix) && !isUsed(fix));
  },

  /** Both have the same there. */
  isSame: (form: FixForm, other: FixForm, fix: SalesOrderFix): boolean =>
    deepEqual(typedFor(form, fix), typedFor(other, fix)),

  /** There is something to save. */
  isFilled: ({ texts, addresses }: FixForm, fix: SalesOrderFix): boolean =>
    isOneOf(TYPED, fix) ? MAY_BE_EMPTY.includes(fix) || trim(texts[fix]) !== "" : addresses !== null,
};

/** What was charged for one delivery isn't for another. That one has the quote's own charge, which is null here. */
export function chargeOf({ choices }: SalesOrderView, deliveryMethod: string): Decimal | null {
  return ["", deliveryMethod].includes(choices.deliveryMethod) ? choices.shippingCharge : null;
}

function withItsCharge(form: FixForm): FixForm {
  const { read, texts } = form;
  return { ...form, texts: { ...texts, shippingCharge: chargeText(read, texts.deliveryMethod) } };
}

function chargeText(read: SalesOrderView, deliveryMethod: string): string {
  const charge = chargeOf(read, deliveryMethod) ?? read.quote?.shipping;
  return charge ? Format.amountText(charge) : "";
}

function typedFor({ texts, addresses }: FixForm, fix: SalesOrderFix): string | AddressFields | undefined {
  return isOneOf(TYPED, fix) ? texts[fix] : addresses?.[fix];
}

/** With one of the fixes as another form has it. */
function withValue(form: FixForm, fix: SalesOrderFix, other: FixForm): FixForm {
  if (isOneOf(TYPED, fix)) return { ...form, texts: { ...form.texts, [fix]: other.texts[fix] } };
  const withOther = (own: Addresses | null, its: Addresses | null) => (own && its ? { ...own, [fix]: its[fix] } : its);
  return {
    ...form,
    addresses: withOther(form.addresses, other.addresses),
    loaded: withOther(form.loaded, other.loaded),
  };
}
