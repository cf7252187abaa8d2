export const SHOP_ROUTES = {
  salesOrderChecks: "/api/tessan/sales-order-checks",
  pickups: "/api/tessan/pickups",
  pickupActions: "/api/tessan/pickups/actions",
  shopifyOrders: "/api/tessan/shopify-orders",
  salesHistory: "/api/tessan/history",
} as const;
