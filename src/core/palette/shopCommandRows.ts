import type { CommandRows } from "./commandRows";

/** Palette commands for sales, payments and refunds. */
export const SHOP_COMMAND_ROWS = {
  "salesOrders.all": {
    title: "All sales orders…",
    group: "Go to",
    symbol: "cart",
    terms: ["pipeline"],
    when: ({ canSearch }) => canSearch,
  },
  "pickups.all": {
    title: "Pickups…",
    group: "Go to",
    symbol: "shippingbox",
    terms: ["pickup", "will call", "hold", "picked up", "collect"],
    when: ({ canSearch }) => canSearch,
  },
  "shopify.orders": {
    title: "Shopify orders…",
    group: "Go to",
    symbol: "bag",
    terms: ["online", "web store", "website"],
    when: ({ canSearch }) => canSearch,
  },
  "sales.history": {
    title: "Sales history…",
    group: "Go to",
    symbol: "clock",
    terms: ["checkouts", "refunds", "exchanges", "past sales", "transactions"],
    when: ({ canSearch }) => canSearch,
  },
  "square.sales": {
    title: "Square sales…",
    group: "Go to",
    symbol: "creditcard",
    terms: ["review queue", "register", "claim", "unclaimed", "square"],
    when: ({ canSearch }) => canSearch,
  },
  "sel.payment": {
    title: "Payment",
    group: "Selected",
    symbol: "creditcard",
    terms: [
      "pay",
      "take payment",
      "checkout",
      "register",
      "card",
      "cash",
      "deposit",
      "balance",
      "owed",
      "square payment link",
    ],
    when: ({ isOwed }) => isOwed,
  },
  "sel.refund": {
    title: "Refund or exchange…",
    group: "Selected",
    symbol: "arrow.uturn.backward",
    terms: ["refund", "return", "exchange", "money back", "credit note", "square", "shopify"],
    when: ({ canRefund }) => canRefund,
  },
  "sel.claimSquare": {
    title: "Claim Square sale…",
    group: "Selected",
    symbol: "creditcard",
    terms: ["square", "register", "claim", "payment", "card", "unclaimed"],
    when: ({ canClaimSquareSale }) => canClaimSquareSale,
  },
  "checkouts.all": {
    title: "All checkouts…",
    group: "Go to",
    symbol: "dollarsign.circle",
    terms: [
      ...["checkout", "checkouts", "in person", "in-person"],
      ...["register", "square register", "transactions", "till"],
    ],
    when: ({ canSearch, canShowCheckouts }) => canSearch && canShowCheckouts,
  },
} as const satisfies CommandRows;
