import type { Page } from "playwright-core";
import { seen } from "../computer/seen";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { PICKUP_STATES } from "../states/pickupStates";

type Name = keyof typeof PICKUP_STATES;

function small(name: Name): Shot {
  return { name: `pickups-${name}-small`, state: PICKUP_STATES[name], viewport: SMALLEST };
}

const askHold = (page: Page) => page.getByRole("button", { name: "Hold…" }).first().press("Enter");

const toPickup = (page: Page) => seen(page, "SO-00123").evaluate(row => row.scrollIntoView({ block: "start" }));

export const SHOTS: readonly Shot[] = [
  { name: "pickups-every", state: PICKUP_STATES.every, viewport: NORMAL },
  { name: "pickups-demo", state: PICKUP_STATES.demo, viewport: NORMAL },
  ...(["every", "demo", "none", "busy", "old", "signedOut"] as const).map(small),
  { ...small("busy"), name: "pickups-refused-small", prepare: toPickup },
  { ...small("every"), name: "pickups-hold-small", prepare: askHold },
  { ...small("every"), name: "pickups-pointed-small", prepare: page => seen(page, "SO-00122").hover() },
  {
    ...small("every"),
    name: "pickups-large-text-small",
    prepare: toPickup,
    state: async () => ({ ...(await PICKUP_STATES.every()), ...LARGE_TEXT }),
  },
];
