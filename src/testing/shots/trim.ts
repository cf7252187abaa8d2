/*
 * Pictures the trim view in the states of `TRIMS`, from asking and estimating through pricing to
 * the cases without an answer. Each shot is listed by hand, since most states are worth only one
 * size. Troubles, waiting and long names are shown in the smallest window. State functions are
 * passed on as they are, and only large text needs one wrapped.
 */
import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { TRIMS } from "../states/trimStates";

/**
 * Used on the `unreadable` state, which is also pictured without the key press, so the two small
 * shots show the view before and after Escape.
 */
const pressEscape = (page: Page) => page.keyboard.press("Escape");

/**
 * A state added to `TRIMS` isn't pictured by itself, unlike in files that go through all entries.
 * It needs its own line here.
 */
export const SHOTS: readonly Shot[] = [
  { name: "trim-estimated", state: TRIMS.estimated, viewport: NORMAL },
  { name: "trim-colours", state: TRIMS.colours, viewport: NORMAL },
  { name: "trim-colours-small", state: TRIMS.colours, viewport: SMALLEST },
  { name: "trim-changing", state: TRIMS.changing, viewport: NORMAL },
  { name: "trim-changing-small", state: TRIMS.changing, viewport: SMALLEST },
  { name: "trim-design", state: TRIMS.design, viewport: NORMAL },
  { name: "trim-exact", state: TRIMS.exact, viewport: NORMAL },
  { name: "trim-demo", state: TRIMS.demo, viewport: NORMAL },
  { name: "trim-leaving", state: TRIMS.unreadable, viewport: NORMAL, prepare: pressEscape },
  { name: "trim-leaving-small", state: TRIMS.unreadable, viewport: SMALLEST, prepare: pressEscape },
  { name: "trim-unreadable-small", state: TRIMS.unreadable, viewport: SMALLEST },
  { name: "trim-asking-small", state: TRIMS.asking, viewport: SMALLEST },
  { name: "trim-estimated-again-small", state: TRIMS.estimatedAgain, viewport: SMALLEST },
  { name: "trim-not-answered-small", state: TRIMS.notAnswered, viewport: SMALLEST },
  { name: "trim-long-names-small", state: TRIMS.longNames, viewport: SMALLEST },
  { name: "trim-pricing-small", state: TRIMS.pricing, viewport: SMALLEST },
  { name: "trim-not-priced-small", state: TRIMS.notPriced, viewport: SMALLEST },
  { name: "trim-none-small", state: TRIMS.none, viewport: SMALLEST },
  {
    name: "trim-large-text-small",
    // The wrapper waits for the `exact` state and returns a copy with the text settings, which
    // come last so that they replace any equal fields.
    state: async () => ({ ...(await TRIMS.exact()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
];
