/** Where the company's service has what the shop works through. */
export const SHOP_ROUTES = {
  pickups: "/api/tessan/pickups",
  pickupActions: "/api/tessan/pickups/actions",
  shopifyOrders: "/api/tessan/shopify-orders",
  salesHistory: "/api/tessan/history",
} as const;
