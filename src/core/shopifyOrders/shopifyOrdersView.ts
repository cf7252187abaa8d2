import type { ShopifyPayment, ShopifyRefund } from "./shopifyOrder";

/** The sheet "Shopify orders". */
export interface ShopifyOrdersState {
  readonly isDemo: boolean;
  /** Why the orders can't be read now. */
  readonly message: string | null;
  readonly showSettings: boolean;
  readonly loading: boolean;
  readonly notice: string | null;
  readonly empty: string | null;
  readonly more: boolean;
  readonly rows: readonly ShopifyOrderRow[];
  /** In the place of the list. */
  readonly order: ShopifyOrderDetail | null;
}

export interface ShopifyOrderRow {
  readonly id: string;
  readonly name: string;
  readonly total: string;
  readonly when: string;
  readonly payment: string;
  readonly fulfillment: string;
  readonly books: string;
  readonly needsAttention: boolean;
  readonly customer: string;
}

export interface ShopifyOrderDetail {
  readonly name: string;
  readonly facts: readonly { readonly label: string; readonly value: string }[];
  readonly payments: readonly ShopifyMoneyLine[];
  readonly refunds: readonly ShopifyMoneyLine[];
}

/** A payment or a refund. */
export interface ShopifyMoneyLine {
  readonly id: string;
  readonly title: string;
  readonly amount: string;
  readonly when: string;
  readonly state: (ShopifyPayment | ShopifyRefund)["state"];
  readonly label: string;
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
