import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { NEW_CUSTOMERS } from "../states/newCustomerStates";

const openOptions = (page: Page) => page.getByRole("button", { name: "CRM deal options" }).press("Enter");
const ask = (page: Page) => page.getByRole("button", { name: "I checked Zoho…" }).press("Enter");

export const SHOTS: readonly Shot[] = [
  ...(
    [
      "empty",
      "filled",
      "longNames",
      "refused",
      "creating",
      "importing",
      "unconfirmed",
      "known",
      "namesake",
      "created",
    ] as const
  ).flatMap(name => [
    { name: `new-customer-${name}`, state: NEW_CUSTOMERS[name], viewport: NORMAL },
    { name: `new-customer-${name}-small`, state: NEW_CUSTOMERS[name], viewport: SMALLEST },
  ]),
  { name: "new-customer-quoteUnconfirmed", state: NEW_CUSTOMERS.quoteUnconfirmed, viewport: NORMAL },
  { name: "new-customer-options", state: NEW_CUSTOMERS.syncing, viewport: NORMAL, prepare: openOptions },
  { name: "new-customer-options-small", state: NEW_CUSTOMERS.longNames, viewport: SMALLEST, prepare: openOptions },
  { name: "new-customer-choicesGone", state: NEW_CUSTOMERS.choicesGone, viewport: NORMAL },
  { name: "new-customer-alert", state: NEW_CUSTOMERS.unconfirmed, viewport: NORMAL, prepare: ask },
  { name: "new-customer-alert-small", state: NEW_CUSTOMERS.unconfirmed, viewport: SMALLEST, prepare: ask },
  ...(["filled", "unconfirmed"] as const).map(name => ({
    name: `new-customer-${name}-large-text-small`,
    state: async () => ({ ...(await NEW_CUSTOMERS[name]()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  })),
  {
    name: "new-customer-alert-large-text-small",
    state: async () => ({ ...(await NEW_CUSTOMERS.unconfirmed()), ...LARGE_TEXT }),
    viewport: SMALLEST,
    prepare: ask,
  },
  {
    name: "new-customer-options-large-text-small",
    state: async () => ({ ...(await NEW_CUSTOMERS.refused()), ...LARGE_TEXT }),
    viewport: SMALLEST,
    prepare: openOptions,
  },
];
