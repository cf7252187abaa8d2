import { Format } from "../values/format";
import type { RegisterCheckout } from "./registerCheckout";

export interface CheckoutProgressRow {
  readonly title: string;
  readonly done: boolean;
}

/** Instructions for collecting the payment on Square Register. Empty unless the checkout is waiting there. */
export function registerSteps({ state, registerInvoice, charge, currency }: RegisterCheckout): readonly string[] {
  if (state !== "awaiting_payment" || !registerInvoice) return [];
  return [
    "Open More → Invoices on Square Register.",
    `Find invoice ${registerInvoice} and check the total is ${Format.price(charge, currency)}.`,
    "Tap Add payment → Remaining amount, and take card or cash.",
  ];
}

/** Steps of a sale, each marked as done or not. The sale of an invoice has no sales order and no CRM deal. */
export function checkoutProgress(checkout: RegisterCheckout): readonly CheckoutProgressRow[] {
  const { kind, charge, state, deal, salesOrderNumber, invoiceNumber } = checkout;
  const paid = charge.isZero() ? "Covered by retainers already paid" : "Square payment confirmed";
  const ordered = `Quote accepted & pickup sales order made${inBrackets(salesOrderNumber)}`;
  const isSold = kind === "quote" && state === "completed";
  return [
    { title: paid, done: checkout.paid },
    ...(kind === "quote" ? [{ title: ordered, done: checkout.ordered }] : []),
    { title: `Invoice paid in Zoho${inBrackets(invoiceNumber)}`, done: checkout.invoicePaid },
    ...(isSold ? [{ title: dealTitle(deal), done: deal === "done" || deal === "not_linked" }] : []),
  ];
}

function dealTitle(deal: RegisterCheckout["deal"]): string {
  if (deal === "not_linked") return "No CRM deal linked to the quote";
  return deal === "failed" ? "CRM deal not updated: check it in Zoho CRM" : "CRM deal marked Closed Won";
}

function inBrackets(number: string | null): string {
  return number ? ` (${number})` : "";
}
