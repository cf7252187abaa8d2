import { ADDRESS_KEYS } from "../records/addressFields";
import { isOneOf } from "../values/equal";
import { trim } from "../values/text";
import { FixForm } from "./fixForm";
import { CONTACT_FIXES, FIXES, type SalesOrderFix } from "./salesOrderCheck";
import type { SalesOrderTax, SalesOrderView } from "./salesOrderView";

export const FIX_LABELS: { readonly [Fix in SalesOrderFix]: string } = {
  email: "Email",
  phone: "Phone",
  billing: "Billing address",
  shipping: "Shipping address",
  deliveryMethod: "Delivery method",
  shipmentDate: "Expected shipment date",
  shippingCharge: "Shipping charge",
  tax: "Sales tax for this order",
};

/** Texts and options of one field in the form for correcting a sales order, such as "Email". */
interface FixTexts {
  readonly label: string;
  /** Label of the save button. */
  readonly save: string;
  /** Note beside the save button if saving also changes the customer in Books. Null if it changes only this order. */
  readonly note: string | null;
  /** Options to choose from. Null if the value is typed. */
  readonly options: readonly { readonly value: string; readonly title: string }[] | null;
}

export function fixTexts(view: SalesOrderView, fix: SalesOrderFix): FixTexts {
  const isContact = isOneOf<SalesOrderFix>(CONTACT_FIXES, fix);
  const customer = view.customer?.name || view.customerName || "the customer";
  const currency = view.quote ? ` (${view.quote.currency})` : "";
  return {
    label: FIX_LABELS[fix] + (fix === "shippingCharge" ? currency : ""),
    save: isContact ? "Save to customer" : "Use this",
    note: isContact ? `Updates ${customer} in Zoho Books for you.` : null,
    options: optionsOf(view, fix),
  };
}

/**
 * Message with typed texts that a colleague's change has replaced, or null. Leaves out `saved`, the field that the user
 * just saved, because Books may have reformatted its text.
 */
export function replacedTextNotice(form: FixForm, next: FixForm, saved: SalesOrderFix | null): string | null {
  const known = [FixForm.of(form.read), next];
  const notices = FIXES.flatMap(fix => {
    const typed = wordsOf(form, fix);
    if (fix === saved || typed === "" || known.some(each => wordsOf(each, fix) === typed)) return [];
    return `${FIX_LABELS[fix]} has been changed meanwhile. You had typed “${typed}”.`;
  });
  return notices.join(" ") || null;
}

function wordsOf({ read, texts, addresses }: FixForm, fix: SalesOrderFix): string {
  if (fix === "billing" || fix === "shipping") {
    const lines = ADDRESS_KEYS.map(key => trim(addresses?.[fix][key] ?? ""));
    return lines.filter(line => line !== "").join(", ");
  }
  const text = trim(texts[fix]);
  return optionsOf(read, fix)?.find(({ value }) => value === text)?.title ?? text;
}

function optionsOf({ deliveryMethods, taxes }: SalesOrderView, fix: SalesOrderFix): FixTexts["options"] {
  if (fix === "deliveryMethod") return deliveryMethods.map(method => ({ value: method, title: method }));
  if (fix !== "tax") return null;
  return [{ value: "", title: "The quote's own tax" }, ...taxes.map(tax => ({ value: tax.id, title: taxTitle(tax) }))];
}

/** "State tax (6.25%)" */
export function taxTitle({ name, percentage }: SalesOrderTax): string {
  return `${name} (${percentage}%)`;
}
