import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { CHECKOUT_STATES } from "../states/checkoutStates";

type Name = keyof typeof CHECKOUT_STATES;

const intoSight = (page: Page) =>
  page.locator(".checkout").evaluate(checkout => checkout.closest("section")?.scrollIntoView({ block: "start" }));

function section(name: Name, viewport = SMALLEST): Shot {
  const size = viewport === SMALLEST ? "-small" : "";
  return { name: `checkout-${name}${size}`, state: CHECKOUT_STATES[name], viewport, prepare: intoSight };
}

function list(name: Name, viewport = SMALLEST): Shot {
  const size = viewport === SMALLEST ? "-small" : "";
  return { name: `checkout-${name}${size}`, state: CHECKOUT_STATES[name], viewport };
}

export const SHOTS: readonly Shot[] = [
  ...(["ready", "longest"] as const).map(name => section(name, NORMAL)),
  ...(["offered", "delivery", "ready", "recording", "complete", "longest"] as const).map(name => section(name)),
  ...(
    [
      "stale",
      "outdated",
      "takenOff",
      "linked",
      "paidOnOther",
      "readyPaidOnOther",
      "unanswered",
      "notLive",
      "demo",
    ] as const
  ).map(name => section(name)),
  { ...section("longest"), name: "checkout-longest-tall", viewport: { width: 720, height: 1000 } },
  {
    ...section("ready"),
    name: "checkout-ready-large-text-small",
    state: async () => ({ ...(await CHECKOUT_STATES.ready()), ...LARGE_TEXT }),
  },
  list("list", NORMAL),
  ...(["list", "longList", "emptyList"] as const).map(name => list(name)),
];
