import type { ShopifyOrder } from "./shopifyOrder";

/** How far an order's money is in Books. What somebody has to see to comes first. */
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

/** Somebody should look at the order. */
export function needsAttention(order: ShopifyOrder): boolean {
  const { isCancelled, financialStatus, fulfillmentStatus, refunds } = order;
  const isStatusUnknown = isCancelled === null || financialStatus === null || fulfillmentStatus === null;
  return isStatusUnknown || needsReview(order) || refunds.some(({ state }) => state === "unseen");
}

function needsReview({ payments, refunds }: ShopifyOrder): boolean {
  return [...payments, ...refunds].some(({ state }) => state === "review");
}
