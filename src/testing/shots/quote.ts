import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { composing } from "../states/panelStates";
import { QUOTES } from "../states/quoteStates";

const toCharges = (page: Page) => page.locator(".quote-charges").evaluate(section => section.scrollIntoView());
const toSecondLine = (page: Page) => page.locator("[name=quantity]").nth(1).focus();
const toPlandrel = (page: Page) => page.getByRole("button", { name: "Open in Plandrel" }).focus();

export const SHOTS: readonly Shot[] = [
  ...(["empty", "ready", "long", "short", "stale"] as const).flatMap(name => [
    { name: `composer-${name}`, state: QUOTES[name], viewport: NORMAL },
    { name: `composer-${name}-small`, state: QUOTES[name], viewport: SMALLEST },
  ]),
  { name: "composer-untaxed", state: QUOTES.untaxed, viewport: NORMAL },
  { name: "composer-untaxed-small", state: QUOTES.untaxed, viewport: SMALLEST },
  { name: "composer-inherited", state: QUOTES.inherited, viewport: NORMAL },
  { name: "composer-inherited-small", state: QUOTES.inherited, viewport: SMALLEST },
  { name: "composer-wanting", state: QUOTES.wanting, viewport: NORMAL },
  { name: "composer-wanting-small", state: QUOTES.wanting, viewport: SMALLEST },
  { name: "composer-changed-small", state: QUOTES.changed, viewport: SMALLEST },
  {
    name: "composer-inherited-large-text-small",
    state: async () => ({ ...(await QUOTES.inherited()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
  { name: "composer-refused-small", state: QUOTES.refused, viewport: SMALLEST },
  { name: "composer-left", state: QUOTES.left, viewport: NORMAL },
  { name: "composer-left-small", state: QUOTES.left, viewport: SMALLEST },
  {
    name: "composer-left-large-text-small",
    state: async () => ({ ...(await QUOTES.left()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
  { name: "composer-demo-small", state: composing, viewport: SMALLEST },
  { name: "composer-long-names", state: QUOTES.longNames, viewport: NORMAL, prepare: toSecondLine },
  { name: "composer-long-names-small", state: QUOTES.longNames, viewport: SMALLEST, prepare: toSecondLine },
  { name: "composer-currency-small", state: QUOTES.largeTotal, viewport: SMALLEST },
  { name: "composer-charges-small", state: QUOTES.discounted, viewport: SMALLEST, prepare: toCharges },
  { name: "composer-tax-gone", state: QUOTES.taxGone, viewport: NORMAL, prepare: toCharges },
  { name: "composer-pricing", state: QUOTES.pricing, viewport: NORMAL },
  { name: "composer-created", state: QUOTES.created, viewport: NORMAL, prepare: toCharges },
  { name: "composer-plandrel", state: QUOTES.created, viewport: NORMAL, prepare: toPlandrel },
  { name: "composer-plandrel-not-opened-small", state: QUOTES.notOpened, viewport: SMALLEST, prepare: toPlandrel },
  { name: "composer-unconfirmed-small", state: QUOTES.unconfirmed, viewport: SMALLEST },
  {
    name: "composer-large-text-small",
    state: async () => ({ ...(await QUOTES.short()), ...LARGE_TEXT }),
    viewport: SMALLEST,
    prepare: toSecondLine,
  },
];
