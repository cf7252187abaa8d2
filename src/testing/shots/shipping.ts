/*
 * Pictures the part of a quote that works out shipping by the mile: empty, calculating, answered,
 * without a route and closed. Nearly all shots share `open`, which unfolds the part from the
 * keyboard, so they differ only in state and size.
 */
import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { composing } from "../states/panelStates";
import { QUOTES } from "../states/quoteStates";

/**
 * Only describes the button. Playwright looks it up when an action such as `press` or `focus` is
 * called on it.
 */
const toggle = (page: Page) => page.getByRole("button", { name: "By the mile" });
/**
 * Pressing Enter leaves the focus on the button, so these shots show it focused. The closed shot
 * focuses it without pressing, to match.
 */
const open = (page: Page) => toggle(page).press("Enter");

export const SHOTS: readonly Shot[] = [
  { name: "shipping-empty-small", state: QUOTES.ready, viewport: SMALLEST, prepare: open },
  { name: "shipping-asking-small", state: QUOTES.calculating, viewport: SMALLEST, prepare: open },
  { name: "shipping-least-small", state: QUOTES.leastCharge, viewport: SMALLEST, prepare: open },
  { name: "shipping-demo-small", state: composing, viewport: SMALLEST, prepare: open },
  { name: "shipping-answered", state: QUOTES.byTheMile, viewport: NORMAL, prepare: open },
  { name: "shipping-no-route", state: QUOTES.noRoute, viewport: NORMAL, prepare: open },
  { name: "shipping-closed", state: QUOTES.byTheMile, viewport: NORMAL, prepare: page => toggle(page).focus() },
  {
    name: "shipping-large-text-small",
    // Awaits the quote's state and lays the text settings over the copy. The part is still opened
    // by `prepare`.
    state: async () => ({ ...(await QUOTES.leastCharge()), ...LARGE_TEXT }),
    viewport: SMALLEST,
    prepare: open,
  },
];
