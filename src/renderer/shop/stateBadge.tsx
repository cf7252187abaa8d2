import type { CheckoutTone } from "../../core/checkout/checkoutView";

interface StateBadgeProps {
  readonly tone: CheckoutTone;
  readonly title: string;
}

/** Where a sale stands. */
export function StateBadge({ tone, title }: StateBadgeProps) {
  return <b className={`caption status ${tone}`}>{title}</b>;
}
