import type { BooksLink, ShopifyOrder, ShopifyPayment, ShopifyRefund } from "./shopifyOrder";

const PAYMENT_STATES: { readonly [State in ShopifyPayment["state"]]: string } = {
  recorded: "In Books",
  manual: "Entered by hand",
  waiting: "Waiting for Zoho",
  review: "In review",
  unseen: "Not recorded yet",
};
const REFUND_STATES: { readonly [State in ShopifyRefund["state"]]: string } = {
  recorded: "Recorded",
  review: "In review",
  unseen: "Not recorded yet",
};
const UNKNOWN = "Unknown";

export const ShopifyLabels = {
  payment({ isCancelled, financialStatus }: ShopifyOrder): string {
    if (isCancelled) return "Cancelled";
    return isCancelled === null ? UNKNOWN : words(financialStatus);
  },

  fulfillment: ({ fulfillmentStatus }: ShopifyOrder): string => words(fulfillmentStatus),

  gateway: ({ gateway }: ShopifyPayment): string =>
    gateway === "shopify_payments" ? "Shopify Payments" : words(gateway),

  paymentState: ({ state }: ShopifyPayment): string => PAYMENT_STATES[state],
  refundState: ({ state }: ShopifyRefund): string => REFUND_STATES[state],

  linked: (link: BooksLink | null): string => (link ? link.label || `ID ${link.id}` : "Not linked yet"),
};

/** "PARTIALLY_REFUNDED" becomes "Partially refunded". */
function words(code: string | null): string {
  const text = (code ?? "").replaceAll("_", " ").toLowerCase().trim();
  return text.charAt(0).toUpperCase() + text.slice(1) || UNKNOWN;
}
