import type { CheckoutTone } from "../checkout/checkoutView";
import type { SaleRow } from "../salesHistory/saleRow";
import type { ListFrame } from "../shop/listFrame";

export interface ShopifyOrdersState extends ListFrame {
  readonly isDemo: boolean;
  readonly empty: string | null;
  readonly more: boolean;
  readonly rows: readonly SaleRow[];
  /** Order that is shown instead of the list. Null while the list is shown. */
  readonly order: ShopifyOrderDetail | null;
}

export interface ShopifyOrderDetail {
  readonly id: string;
  readonly name: string;
  readonly total: string;
  readonly facts: readonly { readonly label: string; readonly value: string }[];
  readonly payments: readonly ShopifyMoneyLine[];
  readonly refunds: readonly ShopifyMoneyLine[];
}

/** Payment or refund of an order, with its status in Books. */
export interface ShopifyMoneyLine {
  readonly id: string;
  readonly title: string;
  readonly amount: string;
  readonly when: string;
  readonly state: string;
  readonly tone: CheckoutTone;
  readonly note: string | null;
}

export interface ShopifyOrdersIntents {
  showShopifyOrders(): void;
  closeShopifyOrders(): void;
  refreshShopifyOrders(): void;
  moreShopifyOrders(): void;
  openShopifyOrder(id: string): void;
  backToShopifyOrders(): void;
}
