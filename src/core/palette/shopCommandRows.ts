import type { CommandRows } from "./commandRows";

/** The sheets with what has been sold. */
export const SHOP_COMMAND_ROWS = {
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
