import type { CheckoutTone } from "../checkout/checkoutView";

/** Texts for one sale in a list. Empty texts aren't shown. */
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
  /** Tooltip that says what a click opens, such as "Open invoice". Null if the row can't be opened. */
  readonly open: string | null;
}
