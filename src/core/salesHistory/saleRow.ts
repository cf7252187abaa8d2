import type { CheckoutTone } from "../checkout/checkoutView";

/** A sale in a list, with all that is said of it. What there is nothing to say of is empty. */
export interface SaleRow {
  readonly id: string;
  readonly title: string;
  readonly badge: string;
  readonly tone: CheckoutTone;
  readonly state: string;
  readonly amount: string;
  readonly customer: string;
  readonly details: string;
  readonly when: string;
  readonly problem: string | null;
  /** What a click does. Null when that is nothing. */
  readonly open: string | null;
}
