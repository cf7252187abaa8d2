import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { PAYMENT_LINK_STATES } from "../states/paymentLinkStates";

type Name = keyof typeof PAYMENT_LINK_STATES;

const intoSight = (page: Page) =>
  page.locator(".square-payment").evaluate(links => links.closest("section")?.scrollIntoView({ block: "start" }));

function shot(name: Name, size: "" | "-small" | "-tall", prepare: (page: Page) => Promise<unknown> = intoSight): Shot {
  const viewport = { "": NORMAL, "-small": SMALLEST, "-tall": { width: 720, height: 1200 } }[size];
  return { name: `square-${name}${size}`, state: PAYMENT_LINK_STATES[name], viewport, prepare };
}

const alert = (button: string) => (page: Page) => page.getByRole("button", { name: button }).first().press("Enter");

export const SHOTS: readonly Shot[] = [
  ...(["one", "every", "form"] as const).flatMap(name => [shot(name, ""), shot(name, "-small")]),
  shot("every", "-tall"),
  ...(["none", "refused", "making", "elsewhere", "unread", "notSetUp", "demo"] as const).map(name =>
    shot(name, "-small"),
  ),
  { ...shot("one", "", alert("Cancel link…")), name: "square-cancel" },
  { ...shot("every", "-small", alert("Close by hand…")), name: "square-close-small" },
  {
    ...shot("every", "-small", alert("Close by hand…")),
    name: "square-close-large-text-small",
    state: async () => ({ ...(await PAYMENT_LINK_STATES.every()), ...LARGE_TEXT }),
  },
  {
    ...shot("refused", "-small"),
    name: "square-refused-large-text-small",
    state: async () => ({ ...(await PAYMENT_LINK_STATES.refused()), ...LARGE_TEXT }),
  },
];
