import type { ShopifyOrder } from "./shopifyOrder";

/** Status of the order's payments and refunds in Books. Problems take precedence. */
export function bookkeepingLabel(order: ShopifyOrder): string {
  const { payments } = order;
  const isUnseen = ({ state }: { readonly state: string }) => state === "unseen";
  if (needsReview(order)) return "In review";
  if (order.refunds.some(isUnseen)) return "Refund not recorded yet";
  if (payments.some(({ state }) => state === "waiting")) return "Waiting for Zoho";
  if (payments.length === 0) return "No payment";
  if (payments.every(isUnseen)) return "Not recorded yet";
  if (payments.some(isUnseen)) return "Partly recorded";
  return payments.every(({ state }) => state === "manual") ? "Entered by hand" : "In Books";
}

export function needsAttention(order: ShopifyOrder): boolean {
  const { isCancelled, financialStatus, fulfillmentStatus, refunds } = order;
  const isStatusUnknown = isCancelled === null || financialStatus === null || fulfillmentStatus === null;
  return isStatusUnknown || needsReview(order) || refunds.some(({ state }) => state === "unseen");
}

function needsReview({ payments, refunds }: ShopifyOrder): boolean {
  return [...payments, ...refunds].some(({ state }) => state === "review");
}
